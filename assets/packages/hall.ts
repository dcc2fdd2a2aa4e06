/** What a player sees before the first machine: loading, login and the lobby. */

import { logo } from '../draw/logo.ts';
import { box } from '../draw/shapes.ts';
import { at, lin, path, type Svg } from '../draw/svg.ts';
import { symbols } from '../draw/symbols.ts';
import { harbourAtNight } from '../draw/theme.ts';
import { heroes, heroesSize, secret, tile, tileSize } from '../draw/tile.ts';
import { banner, dot } from '../draw/ui/hall.ts';
import { bar } from '../draw/ui/surfaces.ts';
import { drawEach, drawing, type Drawings, icon, type Package } from '../package.ts';
import { music } from '../sounds/music.ts';

const quay = (): Svg =>
  path('M0 0H16V110H0z', { fill: '#1c0a3c' }) +
  path('M0 5H16V52H0z', { fill: lin(['#a878e8', '#7a48c4', '#54289c']) }) +
  path('M0 58H16V110H0z', { fill: lin(['#4c2490', '#2c1060']) });
const start: Drawings = {
  ...drawEach({ bell: symbols.bell, seven: symbols.seven, cherry: symbols.cherry, diamond: symbols.diamond }, 'Start/', (draw) =>
    drawing(128, 128, () => at(0, 0, 0.5, draw())),
  ),
  'Start/logo': drawing(800, 300, logo, { over: 60, detail: 0.8 }),
  /** Two steps of stone above the water, as wide as the screen. */
  'Start/quay': drawing(16, 110, quay, { over: 0, slice: [4, 0, 4, 0] }),
};

const lagoon = ['#3cc8f4', '#1c64dc', '#1c1478'];

const lobby: Drawings = {
  // For a machine whose own pictures have not come.
  'lobby/tile': drawing(...tileSize, () => tile(harbourAtNight)),
  'machines/secret': drawing(...heroesSize, secret),
  /** Over a machine that can't be opened. */
  'lobby/shade': drawing(60, 60, () => path(box(0, 0, 60, 60, 16), { fill: '#1c0650', opacity: 0.42 }), {
    slice: [22, 22, 22, 22],
    over: 0,
  }),
  /** Falls from the bars onto what scrolls beneath them. */
  'lobby/shadow': drawing(
    8,
    48,
    () =>
      path('M0 0H8V48H0z', {
        fill: lin([
          ['#12042c', 0, 0],
          ['#12042c', 1, 0.85],
        ]),
      }),
    { over: 0 },
  ),
  /** The same beside the poster that stays while machines scroll. */
  'lobby/shadow-side': drawing(
    64,
    8,
    () =>
      path('M0 0H64V8H0z', {
        fill: lin(
          [
            ['#12042c', 0, 0.8],
            ['#12042c', 1, 0],
          ],
          [0, 0, 1, 0],
        ),
      }),
    { over: 0 },
  ),
  'lobby/dot': drawing(14, 14, () => dot(false)),
  'lobby/dot-on': drawing(14, 14, () => dot(true)),
  'lobby/banner': drawing(268, 484, () => banner(268, 484, 134, 216), { over: 36, maxScale: 1.5 }),
  'lobby/arena-banner': drawing(268, 484, () => banner(268, 484, 134, 216, lagoon), { over: 36, maxScale: 1.5 }),
  'lobby/room-all': icon('slot-machine', 112),
  'lobby/room-classic': drawing(112, 112, () => at(0, 0, 112 / 256, symbols.cherry())),
  'Lobby/classics': drawing(256, 224, () => heroes(symbols.seven, symbols.cherry, symbols.bell)),
  'lobby/room-club': icon('crown', 112),
  'lobby/bar-top': drawing(24, 70, () => bar(24, 70), { slice: [4, 0, 4, 0] }),
  // Last, so that a lying screen doesn't need their textures.
  'lobby/banner-upright': drawing(688, 264, () => banner(688, 264, 168, 120), { over: 36, maxScale: 1.5 }),
  'lobby/arena-banner-upright': drawing(688, 264, () => banner(688, 264, 168, 120, lagoon), { over: 36, maxScale: 1.5 }),
};

/** Nothing else is heard in the hall, in clans and in most events, so it is louder than a machine's, and longer. */
const tune = music({ beatsAMinute: 100, root: 60, band: 'island', seed: 5, bars: 24 }, -25);

export default [
  { id: 'Start', type: 'static', pictures: start },
  { id: 'Lobby', type: 'static', pictures: lobby, sounds: { 'music-lobby': tune } },
] satisfies Package[];
