import { type Colour, COLOURS } from '../draw/colours.ts';
import { glint, halo, rays } from '../draw/light.ts';
import { box, oval } from '../draw/shapes.ts';
import { group, lin, path, rad, round2, type Svg } from '../draw/svg.ts';
import { coin, heaps } from '../draw/treasure.ts';
import { button, buttonStates, round, spin } from '../draw/ui/buttons.ts';
import { marks } from '../draw/ui/marks.ts';
import { avatar, badge, burst, goldStar, knob, progressFill, progressTrack, tab, toggleTrack, winCell } from '../draw/ui/meters.ts';
import { plate, reelLight } from '../draw/ui/reels.ts';
import { bar, field, panel, popup, ribbon, type Surface } from '../draw/ui/surfaces.ts';
import { things } from '../draw/ui/things.ts';
import type { Drawing, Drawings } from '../package.ts';

type Slice = Drawing['slice'];
/** Many pictures that differ in a name and a value. */
export const many = <T>(values: Readonly<Record<string, T>>, name: (key: string) => string, draw: (value: T) => Drawing): Drawings =>
  Object.fromEntries(Object.entries(values).map(([key, value]) => [name(key), draw(value)]));
const drawing = (width: number, height: number, draw: () => Svg, slice?: Slice): Drawing => ({
  size: [width, height],
  draw,
  ...(slice && { slice }),
});

const colours = (...names: Colour[]) => Object.fromEntries(names.map((name) => [name, name]));
/** They stretch sideways only, so there is one for each height. */
const buttonHeights = { '-small': 52, '': 72, '-large': 92 };
const buttons = Object.entries(buttonHeights).flatMap(([size, height]) =>
  (['green', 'gold', 'blue', 'red'] as const).flatMap((colour) =>
    Object.entries(buttonStates).map(([ending, state]): [string, Drawing] => {
      const corner = Math.ceil(height * 0.36) + 6;
      return [
        `ui/button-${colour}${size}${ending}`,
        drawing(2 * corner + 8, height, () => button(2 * corner + 8, height, colour, state), [corner, 0, corner, 0]),
      ];
    }),
  ),
);
const rounds = (['purple', 'blue', 'red', 'green'] as const).flatMap((colour) =>
  Object.entries(buttonStates).map(([ending, state]): [string, Drawing] => [
    `ui/round-${colour}${ending}`,
    drawing(84, 84, () => round(84, colour, state)),
  ]),
);
const spins = (['green', 'red', 'gold'] as const).flatMap((colour) =>
  Object.entries(buttonStates).map(([ending, state]): [string, Drawing] => [
    `ui/spin-${colour}${ending}`,
    { size: [210, 210], draw: () => spin(210, colour, state), over: 48 },
  ]),
);

/** Grounds of popups: the house's purple, calm blue for tools, warmer ones for presents. */
export const grounds: Readonly<Record<string, Surface>> = {
  purple: {},
  blue: { panel: ['#2f6ad6', '#14246e'] },
  teal: { panel: ['#18a8b4', '#0b3f78'] },
  pink: { panel: ['#f0569c', '#6a1070'] },
  gold: { panel: ['#ffb02e', '#c0480a'] },
};

const bulb = (isLit: boolean): Svg =>
  (isLit ? halo(6, 6, 15, '#fff3b0', 0.9) : '') +
  path(oval(6, 6, 5), { fill: isLit ? '#fffdf0' : '#e7ad58', stroke: '#6a2c04', 'stroke-width': 1.4 });
/** Light that covers the screen in a great moment. */
const stage = (middle: string, further: string, edge: string): Svg =>
  path(box(0, 0, 1280, 720), {
    fill: rad(
      [
        [middle, 0, 0.94],
        [further, 0.48, 0.95],
        [edge, 1, 0.96],
      ],
      [0.5, 0.42, 0.75],
    ),
  });
/** Upper end of a tool's window, round where the frame is. */
const titleBar = (): Svg => {
  const d = 'M0 78V28A28 28 0 0 1 28 0H52A28 28 0 0 1 80 28V78z';
  return path(d, { fill: lin(['#5fa4ff', '#2f62d0']) }) + path(box(0, 78, 80, 4), { fill: '#0d1a56', opacity: 0.6 });
};

export const common: Drawings = {
  ...Object.fromEntries([...buttons, ...rounds, ...spins]),
  ...many(
    grounds,
    (name) => `ui/panel-${name}`,
    (surface) => drawing(112, 112, () => panel(112, 112, surface), [40, 40, 40, 40]),
  ),
  ...many(
    grounds,
    (name) => `ui/popup-${name}`,
    (surface) => ({ ...drawing(300, 240, () => popup(300, 240, surface), [60, 60, 60, 60]), over: 64 }),
  ),
  ...many(
    grounds,
    (name) => `ui/present-${name}`,
    (surface) => ({ ...drawing(300, 240, () => popup(300, 240, surface, 20), [60, 60, 60, 60]), over: 64 }),
  ),
  ...many(
    colours('red', 'gold', 'blue', 'purple'),
    (name) => `ui/ribbon-${name}`,
    (colour) => drawing(260, 88, () => ribbon(260, 88, COLOURS[colour]), [100, 0, 100, 0]),
  ),
  ...many(
    colours('green', 'gold', 'blue'),
    (name) => `ui/progress-${name}`,
    (colour) => drawing(64, 28, () => progressFill(64, 28, colour), [20, 0, 20, 0]),
  ),
  ...many(
    colours('red', 'green', 'blue'),
    (name) => `ui/badge-${name}`,
    (colour) => drawing(40, 28, () => badge(40, 28, colour), [15, 0, 15, 0]),
  ),
  ...many(
    colours('green', 'red', 'gold'),
    (name) => `ui/burst-${name}`,
    (colour) => drawing(92, 92, () => burst(92, colour)),
  ),
  ...many(
    marks,
    (name) => `ui/icon-${name}`,
    (draw) => drawing(100, 100, draw),
  ),
  ...many(
    things,
    (name) => `ui/${name}`,
    (draw) => drawing(128, 128, draw),
  ),
  'ui/field': drawing(48, 44, () => field(48, 44), [22, 21, 22, 21]),
  'ui/inset': drawing(40, 40, () => field(40, 40, 13, 0.7), [15, 15, 15, 15]),
  'ui/progress-track': drawing(64, 28, () => progressTrack(64, 28), [18, 0, 18, 0]),
  'ui/toggle-on': drawing(104, 46, () => toggleTrack(true)),
  'ui/toggle-off': drawing(104, 46, () => toggleTrack(false)),
  'ui/knob': drawing(44, 44, () => knob(44)),
  'ui/tab': drawing(56, 62, () => tab(56, 62, false), [22, 0, 22, 0]),
  'ui/tab-on': drawing(56, 62, () => tab(56, 62, true), [22, 0, 22, 0]),
  ...many(
    colours('green', 'blue', 'purple', 'red'),
    (name) => `ui/meter-${name}`,
    (colour) => drawing(52, 44, () => plate(52, 44, colour), [20, 0, 20, 0]),
  ),
  'ui/win-cell': drawing(60, 60, () => winCell(60, 60), [24, 24, 24, 24]),
  'ui/reel-light': { ...drawing(100, 100, () => reelLight(100, 100), [40, 20, 40, 20]), over: 48 },
  'ui/title-bar': drawing(80, 78, titleBar, [32, 0, 32, 0]),
  'ui/bar-top': drawing(24, 70, () => bar(24, 70), [4, 0, 4, 0]),
  'ui/star': drawing(128, 128, () => goldStar(64, 66, 58)),
  'ui/star-empty': drawing(128, 128, () => goldStar(64, 66, 58, false)),
  'ui/avatar': drawing(64, 64, () => avatar(64)),
  'ui/coin': drawing(64, 64, () => coin(32, 32, 29)),
  ...Object.fromEntries(heaps.map((draw, i) => [`ui/coins-${i + 1}`, drawing(256, 200, draw)])),
  // Light and particles are white: scenes tint them and add them to what lies beneath.
  'fx/halo': { size: [256, 256], draw: () => halo(128, 128, 128, '#ffffff', 1), detail: 0.5 },
  'fx/rays': { size: [512, 512], draw: () => rays(256, 256, 256, 24, '#ffffff', 0.9), detail: 0.75 },
  'fx/beam': { size: [64, 24], draw: () => halo(32, 12, 32, '#ffffff', 1, 12), slice: [30, 0, 30, 0] },
  'fx/bulb': drawing(12, 12, () => bulb(false)),
  'fx/bulb-lit': drawing(12, 12, () => bulb(true)),
  'fx/stage-red': { size: [1280, 720], draw: () => stage('#ff4a7c', '#9a16a0', '#25064e'), over: 0, detail: 0.2 },
  'fx/stage-blue': { size: [1280, 720], draw: () => stage('#4aa8ff', '#2340c8', '#0d0a4e'), over: 0, detail: 0.2 },
  'fx/glint': drawing(64, 64, () => halo(32, 32, 30, '#ffffff', 0.6) + glint(32, 32, 30)),
  ...Object.fromEntries(
    Array.from({ length: 6 }, (_, i) => [
      `fx/coin-${i + 1}`,
      drawing(80, 80, () =>
        group({ transform: `translate(40 40) scale(${round2(Math.max(0.14, Math.cos((i * Math.PI) / 10)))} 1)` }, coin(0, 0, 34)),
      ),
    ]),
  ),
};
