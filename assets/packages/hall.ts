/** What a player sees before the first machine: loading, login and the lobby. */
import { registry } from '../../src/machines/registry.ts';
import { background } from '../draw/background.ts';
import { FRAME, INK, lighter, PANEL } from '../draw/colours.ts';
import { halo, rays, shadow } from '../draw/light.ts';
import { logo } from '../draw/logo.ts';
import { box } from '../draw/shapes.ts';
import { at, lin, line, path, type Svg, within } from '../draw/svg.ts';
import { type SymbolName, symbols, worldSymbols } from '../draw/symbols.ts';
import { tile, tileSize } from '../draw/tile.ts';
import { bar, metalEdge } from '../draw/ui/surfaces.ts';
import { drawEach, drawing, type Drawings, type Package } from '../package.ts';
import { type Theme, themes } from '../themes.ts';

const harbour = themes[0]!;
const start: Drawings = {
  'start/harbour': drawing(1600, 720, () => background(harbour, 1600, 720), { over: 0 }),
  'start/harbour-upright': drawing(720, 1600, () => background(harbour, 720, 1600), { over: 0 }),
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
  396: ['melon', 'lemon', 'cherry'],
  454: ['wild', 'cocktail', 'heels'],
  466: ['orchid', 'grapes', 'parrot'],
  469: ['bonus', 'anchor', 'turtle'],
  479: ['igloo', 'lantern', 'mittens'],
  491: ['snowflake', 'diamond', 'sapphire'],
  536: ['microphone', 'diamond', 'dice'],
  585: ['coin', 'seahorse', 'pearl'],
  612: ['lamp', 'coin', 'vase'],
  664: ['mask', 'drum', 'emerald'],
  696: ['cupcake', 'lollipop', 'donut'],
};
const heroesOf = (machine: number, { scene }: Theme): Heroes =>
  heroes[machine] ?? (Object.keys(worldSymbols[scene]).slice(0, 3) as unknown as Heroes);
const themeOf = (id: string) => themes.find((theme) => theme.id === id) ?? harbour;

const tiles: Drawings = Object.fromEntries(
  Object.entries(registry).map(([id, { theme }]) => [
    `machines/${id}`,
    drawing(...tileSize, () => tile(themeOf(theme), heroesOf(Number(id), themeOf(theme)), Number(id))),
  ]),
);

/** The hill in the middle of the lower bar, on which the bonus button stands. */
const hill = (): Svg => {
  const edge = 'M0 32C36 32 36 4 68 4H372C404 4 404 32 440 32';
  return (
    line(edge, INK, 10, { 'stroke-linecap': 'butt', filter: shadow(-4, 8, 0.6) }) +
    path(`${edge}V116H0z`, { fill: lin([lighter(PANEL[0], 0.1), PANEL[0], PANEL[1]]) }) +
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

const lobby: Drawings = {
  ...tiles,
  'lobby/banner': drawing(262, 484, banner, { slice: [40, 0, 40, 0] }),
  'lobby/bar-top': drawing(24, 70, () => bar(24, 70), { slice: [4, 0, 4, 0] }),
  'lobby/bar': drawing(24, 84, () => bar(24, 84, {}, 'above'), { slice: [4, 0, 4, 0] }),
  /** Over a machine that can't be opened. */
  'lobby/shade': drawing(60, 60, () => path(box(0, 0, 60, 60, 20), { fill: '#0d0426', opacity: 0.58 }), {
    slice: [22, 22, 22, 22],
    over: 0,
  }),
  'lobby/hill': drawing(440, 116, hill),
};

export const hallPackages: readonly Package[] = [
  { id: 'Start', type: 'static', pictures: start },
  { id: 'Lobby', type: 'static', pictures: lobby, sounds: ['music-lobby'] },
];
