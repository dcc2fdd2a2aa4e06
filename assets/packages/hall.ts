/** What a player sees before the first machine: loading, login and the lobby. */
import { registry } from '../../src/machines/registry.ts';
import { logo } from '../draw/logo.ts';
import { box } from '../draw/shapes.ts';
import { at, path } from '../draw/svg.ts';
import { symbols, worldSymbols } from '../draw/symbols.ts';
import { type Heroes, heroes, heroesSize, largeTileSize, secret, tile, tileSize } from '../draw/tile.ts';
import { banner, dot, hill, plaque } from '../draw/ui/hall.ts';
import { bar } from '../draw/ui/surfaces.ts';
import { drawEach, drawing, type Drawings, type Package } from '../package.ts';
import { music } from '../sounds/music.ts';
import { songs } from '../sounds/songs.ts';
import { type Theme, themes } from '../themes.ts';

const start: Drawings = {
  ...drawEach({ bell: symbols.bell, seven: symbols.seven, cherry: symbols.cherry, diamond: symbols.diamond }, 'start/', (draw) =>
    drawing(128, 128, () => at(0, 0, 0.5, draw())),
  ),
  'start/logo': drawing(800, 300, logo, { over: 60, detail: 0.8 }),
};

/** Symbols on a machine's tile, the best one first. Machines that aren't here show the best ones of their world. */
const cast: Readonly<Record<number, Heroes>> = {
  1: ['seven', 'cherry', 'bell'],
  7: ['bell', 'bar', 'seven'],
  11: ['lamp', 'carpet', 'ruby'],
  396: ['sunflower', 'apple', 'butterfly'],
  454: ['cocktail', 'heels', 'dice'],
  466: ['orchid', 'grapes', 'parrot'],
  469: ['vase', 'camel', 'sapphire'],
  479: ['penguin', 'lantern', 'mittens'],
  491: ['diamond', 'snowflake', 'sapphire'],
  536: ['top-hat', 'guitar', 'trumpet'],
  585: ['anchor', 'seahorse', 'pearl'],
  612: ['coin', 'anchor', 'starfish'],
  664: ['crown', 'potion', 'crystal-ball'],
  696: ['spell-book', 'potion', 'key'],
  697: ['mask', 'drum', 'parrot'],
  698: ['cart', 'pickaxe', 'dynamite'],
  709: ['cupcake', 'lollipop', 'gummy'],
  723: ['seahorse', 'starfish', 'turtle'],
};
/** They stand over both rows of the hall. */
const large = new Set([585, 664]);

function picturesOf(machine: number): Drawings {
  const theme: Theme = themes.find(({ id }) => id === registry[machine]!.theme) ?? themes[0]!;
  const best = cast[machine] ?? (Object.keys(worldSymbols[theme.scene]).slice(0, 3) as unknown as Heroes);
  const isLarge = large.has(machine);
  return {
    [`machines/${machine}`]: drawing(...tileSize, () => tile(theme, machine)),
    [`machines/${machine}-heroes`]: drawing(...heroesSize, () => heroes(best), { detail: isLarge ? 1.35 : 1 }),
    ...(isLarge && { [`machines/${machine}-large`]: drawing(...largeTileSize, () => tile(theme, machine, largeTileSize)) }),
  };
}

const lobby: Drawings = {
  ...Object.assign({}, ...Object.keys(registry).map(Number).map(picturesOf)),
  // For a machine that has no pictures yet.
  'lobby/tile': drawing(...tileSize, () => tile(themes[0]!, 0)),
  'machines/secret': drawing(...heroesSize, secret),
  'lobby/plaque': drawing(48, 28, () => plaque(48, 28), { slice: [18, 0, 18, 0] }),
  'lobby/plaque-large': drawing(80, 52, () => plaque(80, 52), { slice: [32, 0, 32, 0] }),
  /** Over a machine that can't be opened. */
  'lobby/shade': drawing(60, 60, () => path(box(0, 0, 60, 60, 16), { fill: '#1c0650', opacity: 0.42 }), {
    slice: [22, 22, 22, 22],
    over: 0,
  }),
  'lobby/dot': drawing(14, 14, () => dot(false)),
  'lobby/dot-on': drawing(14, 14, () => dot(true)),
  'lobby/banner': drawing(268, 484, () => banner(268, 484, 134, 216), { over: 36 }),
  'lobby/banner-upright': drawing(688, 264, () => banner(688, 264, 168, 120), { over: 36 }),
  'lobby/bar-top': drawing(24, 70, () => bar(24, 70), { slice: [4, 0, 4, 0] }),
  'lobby/hill': drawing(224, 160, () => hill(224, 160), { slice: [100, 0, 100, 0] }),
};

export default [
  { id: 'Start', type: 'static', pictures: start },
  { id: 'Lobby', type: 'static', pictures: lobby, sounds: { 'music-lobby': music(songs['lobby']!) } },
] satisfies Package[];
