/** What machines are made of: the symbols and buttons that they share, and a world for each theme. */
import { background } from '../draw/background.ts';
import { halo, streak } from '../draw/light.ts';
import { at, group } from '../draw/svg.ts';
import { commonSymbols, symbols } from '../draw/symbols.ts';
import { doorLeaf, fanfare, pointer, socket, wheel } from '../draw/symbols/props.ts';
import { scatter } from '../draw/symbols/scatters.ts';
import { spin } from '../draw/ui/buttons.ts';
import { winCell } from '../draw/ui/meters.ts';
import { plate, reel, reelFrame, reelLight, reelShade } from '../draw/ui/reels.ts';
import { bar, field, panel, popup } from '../draw/ui/surfaces.ts';
import { colours, type Drawing, drawEach, drawing, type Drawings, type Package } from '../package.ts';
import { music } from '../sounds/music.ts';
import { songs } from '../sounds/songs.ts';
import { type Theme, themes } from '../themes.ts';
import { inStates } from './common.ts';

/** Units of a symbol in a cell of 150 × 138. */
const symbolSize = 134;
/** Air around it in its cell. */
const air = 5;
const onReel = (draw: () => string) => at(air, air, (symbolSize - 2 * air) / 256, draw());
/** The same symbol, smeared by the speed of its reel. */
const smeared = (draw: () => string): Drawing =>
  drawing(symbolSize, symbolSize, () => group({ filter: streak(11.5) }, onReel(draw)), { over: 44, detail: 0.5 });

const onReels = (symbols: Readonly<Record<string, () => string>>): Drawings => ({
  ...drawEach(symbols, 'symbols/', (draw) => drawing(symbolSize, symbolSize, () => onReel(draw), { over: 4 })),
  ...Object.fromEntries(Object.entries(symbols).map(([name, draw]) => [`symbols/${name}-blur`, smeared(draw)])),
});

const title = { over: 0, detail: 0.7 };

const shared: Drawings = {
  ...onReels(commonSymbols),
  ...inStates(
    ['green', 'red', 'gold'],
    (colour) => `ui/spin-${colour}`,
    (colour, state) => drawing(210, 210, () => spin(210, colour, state), { over: 48 }),
  ),
  ...drawEach(colours('green', 'blue', 'purple', 'red'), 'ui/meter-', (colour) =>
    drawing(52, 44, () => plate(52, 44, colour), { slice: [20, 0, 20, 0] }),
  ),
  'ui/win-cell': drawing(60, 60, () => winCell(60, 60), { slice: [24, 24, 24, 24] }),
  'ui/reel-light': drawing(100, 100, () => reelLight(100, 100), { slice: [40, 20, 40, 20], over: 48 }),
  'ui/door-leaf': drawing(75, 150, () => at(0, 0, 150 / 256, doorLeaf()), { over: 2 }),
  'ui/prize-wheel': drawing(400, 400, wheel, { over: 2, detail: 0.8 }),
  'ui/pointer': drawing(64, 72, pointer),
  'ui/win-big': drawing(900, 300, () => fanfare('BIG WIN', ['#ffd0a0', '#ff6a2e']), title),
  'ui/win-mega': drawing(900, 300, () => fanfare('MEGA WIN', ['#b8f0ff', '#27a4f5']), title),
  'ui/win-epic': drawing(900, 300, () => fanfare('EPIC WIN', ['#ffc4f4', '#ff2ea8']), title),
  'fx/beam': drawing(64, 24, () => halo(32, 12, 32, '#ffffff', 1, 12), { slice: [30, 0, 30, 0] }),
};

const world = (theme: Theme): Drawings => ({
  ...onReels(Object.fromEntries(theme.symbols.map((name, rank) => [`${theme.id}-${rank + 1}`, symbols[name]]))),
  ...onReels({ [`${theme.id}-scatter`]: () => scatter(theme) }),
  [`${theme.id}/socket`]: drawing(76, 70, () => socket(76, 70, theme.panel), { slice: [14, 16, 14, 16], over: 4 }),
  [`${theme.id}/background`]: drawing(1600, 720, () => background(theme, 1600, 720), { over: 0 }),
  [`${theme.id}/background-upright`]: drawing(720, 1600, () => background(theme, 720, 1600), { over: 0 }),
  [`${theme.id}/reel-frame`]: drawing(64, 160, () => reelFrame(theme, 64, 160), { slice: [24, 24, 24, 24], over: 64 }),
  [`${theme.id}/reel`]: drawing(60, 180, () => reel(theme, 60, 180, 54), { slice: [20, 60, 20, 60], over: 0 }),
  [`${theme.id}/reel-shade`]: drawing(24, 220, () => reelShade(theme, 24, 220, 84), { slice: [8, 90, 8, 90], over: 0 }),
  [`${theme.id}/bar`]: drawing(24, 102, () => bar(24, 102, theme, 'above'), { slice: [4, 0, 4, 0] }),
  [`${theme.id}/bar-top`]: drawing(24, 70, () => bar(24, 70, theme), { slice: [4, 0, 4, 0] }),
  [`${theme.id}/panel`]: drawing(112, 112, () => panel(112, 112, theme), { slice: [40, 40, 40, 40] }),
  [`${theme.id}/popup`]: drawing(180, 160, () => popup(180, 160, theme, 20), { slice: [60, 60, 60, 60], over: 60 }),
  [`${theme.id}/field`]: drawing(40, 40, () => field(40, 40, 13, 0.7), { slice: [15, 15, 15, 15] }),
});

export default [
  { id: 'symbols', type: 'remote', pictures: shared, sounds: { 'music-free-spins': music(songs['free-spins']!) } },
  ...themes.map((theme): Package => ({
    id: `themes/${theme.id}`,
    type: 'remote',
    lazy: true,
    pictures: world(theme),
    sounds: { [`music-${theme.id}`]: music(songs[theme.id]!) },
  })),
] satisfies Package[];
