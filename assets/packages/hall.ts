/** What a player sees before the first machine: loading, login and the lobby. */
import { registry } from '../../src/machines/registry.ts';
import { darker, FRAME, INK, lighter, PANEL } from '../draw/colours.ts';
import { halo, rays, shadow } from '../draw/light.ts';
import { logo } from '../draw/logo.ts';
import { box, oval } from '../draw/shapes.ts';
import { at, ink, lin, line, path, type Svg, within } from '../draw/svg.ts';
import { type SymbolName, symbols, worldSymbols } from '../draw/symbols.ts';
import { secretTile, tile, tileSize } from '../draw/tile.ts';
import { bar, metalEdge } from '../draw/ui/surfaces.ts';
import { drawEach, drawing, type Drawings, type Package } from '../package.ts';
import { type Theme, themes } from '../themes.ts';

const start: Drawings = {
  ...drawEach({ bell: symbols.bell, seven: symbols.seven, cherry: symbols.cherry, diamond: symbols.diamond }, 'start/', (draw) =>
    drawing(128, 128, () => at(0, 0, 0.5, draw())),
  ),
  'start/logo': drawing(800, 300, logo, { over: 60, detail: 0.8 }),
};

type Heroes = readonly [SymbolName, SymbolName, SymbolName];
/** Symbols on a machine's tile, the best one first. Machines that aren't here show the best ones of their world. */
const heroes: Readonly<Record<number, Heroes>> = {
  1: ['seven', 'cherry', 'bell'],
  7: ['bar', 'seven', 'bell'],
  396: ['apple', 'sunflower', 'basket'],
  454: ['wild', 'cocktail', 'heels'],
  466: ['orchid', 'grapes', 'parrot'],
  469: ['bonus', 'starfish', 'turtle'],
  479: ['igloo', 'lantern', 'mittens'],
  491: ['snowflake', 'diamond', 'sapphire'],
  536: ['microphone', 'diamond', 'dice'],
  585: ['anchor', 'coin', 'coin'],
  612: ['lamp', 'coin', 'vase'],
  664: ['key', 'crown', 'potion'],
  696: ['spell-book', 'crystal-ball', 'key'],
};
const heroesOf = (machine: number, { scene }: Theme): Heroes =>
  heroes[machine] ?? (Object.keys(worldSymbols[scene]).slice(0, 3) as unknown as Heroes);
const themeOf = (id: string) => themes.find((theme) => theme.id === id) ?? themes[0]!;

/** They stand over both rows of the hall. */
const large = [585, 664];
const tileOf = (machine: number, size: readonly [number, number]) => {
  const theme = themeOf(registry[machine]!.theme);
  return drawing(...size, () => tile(theme, heroesOf(machine, theme), machine, size));
};
const tiles: Drawings = {
  ...Object.fromEntries(Object.keys(registry).map((id) => [`machines/${id}`, tileOf(Number(id), tileSize)])),
  ...Object.fromEntries(large.map((id) => [`machines/${id}-large`, tileOf(id, [352, 484])])),
};

/** The hill in the middle of the lower bar, on which the bonus button stands. At its ends it looks like the bar. */
const hill = (): Svg => {
  const edge = 'M0 34C36 34 36 6 68 6H372C404 6 404 34 440 34';
  const [light, dark] = PANEL;
  const ground = lin([lighter(light, 0.1), [lighter(light, 0.1), 0.24], [light, 0.62], darker(dark, 0.22)]);
  return (
    line(edge, INK, 10, { 'stroke-linecap': 'butt', filter: shadow(-4, 8, 0.6) }) +
    path(`${edge}V116H0z`, { fill: ground }) +
    line(edge, lin([FRAME[0], FRAME[1], FRAME[2]]), 4, { 'stroke-linecap': 'butt' })
  );
};
const banner = (): Svg => {
  const d = box(0, 0, 262, 484, 24);
  return (
    path(d, { fill: INK, filter: shadow(8, 8, 0.6) }) +
    path(d, { fill: lin(['#ff6ac4', '#b0209c', '#4a0c7a']) }) +
    within(d, rays(131, 204, 330, 22, '#ffe9a0', 0.7), halo(131, 204, 170, '#fff0b0', 0.9)) +
    metalEdge(d, 10)
  );
};

const dot = (isOn: boolean): Svg => ink(oval(7, 7, 7)) + path(oval(7, 7, 5), { fill: isOn ? lin(['#fff6b8', '#ffb91f']) : '#8a6ad0' });

const lobby: Drawings = {
  ...tiles,
  /** For a machine that has no picture yet. */
  'lobby/tile': drawing(...tileSize, () => secretTile(themes[0]!)),
  'lobby/dot': drawing(14, 14, () => dot(false)),
  'lobby/dot-on': drawing(14, 14, () => dot(true)),
  'lobby/banner': drawing(262, 484, banner, { slice: [40, 0, 40, 0] }),
  'lobby/bar-top': drawing(24, 70, () => bar(24, 70), { slice: [4, 0, 4, 0] }),
  'lobby/bar': drawing(24, 84, () => bar(24, 84, {}, 'above'), { slice: [4, 0, 4, 0] }),
  /** Over a machine that can't be opened. */
  'lobby/shade': drawing(60, 60, () => path(box(0, 0, 60, 60, 20), { fill: '#0d0426', opacity: 0.46 }), {
    slice: [22, 22, 22, 22],
    over: 0,
  }),
  'lobby/hill': drawing(440, 116, hill),
};

export const hallPackages: readonly Package[] = [
  { id: 'Start', type: 'static', pictures: start },
  { id: 'Lobby', type: 'static', pictures: lobby, sounds: ['music-lobby'] },
];
