import { background } from '../../../assets/draw/background.ts';
import { darker, INK, lighter } from '../../../assets/draw/colours.ts';
import { glint, halo, rays } from '../../../assets/draw/light.ts';
import { flatNoto, noto } from '../../../assets/draw/noto.ts';
import { random } from '../../../assets/draw/random.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, lin, line, path, rad, type Svg, turn, within } from '../../../assets/draw/svg.ts';
import { themeOf } from '../../../assets/faces/theme.ts';
import { type Cut, cuttings } from './cuts.ts';
import type { Puzzle } from './puzzles.ts';

type Skin = Puzzle['skinType'];
const worlds = {
  SHINY_GLIM_CITY: {
    around: themeOf({ machine: 61, scenery: 'rooftops', light: 'indigo night', frame: 'brass' }),
    behind: themeOf({ machine: 62, scenery: 'city', light: 'golden sunset', frame: 'brass' }),
  },
  SHINYTV: {
    around: themeOf({ machine: 63, scenery: 'disco', light: 'violet night', frame: 'neon' }),
    behind: themeOf({ machine: 64, scenery: 'ocean', light: 'azure morning', frame: 'neon' }),
  },
  CELEBRATIONS: {
    around: themeOf({ machine: 65, scenery: 'fair', light: 'violet dusk', frame: 'icing' }),
    behind: themeOf({ machine: 66, scenery: 'candy', light: 'pink morning', frame: 'icing' }),
  },
} as const;

/** What lies round the board. */
export const ground = (skin: Skin, width: number, height: number): Svg =>
  background(worlds[skin].around, width, height) + path(box(0, 0, width, height), { fill: '#0a0626', opacity: 0.34 });

type Prop = readonly [name: string, x: number, y: number, size: number];
/** Who and what is in the picture. */
const props: Readonly<Record<Skin, readonly Prop[]>> = {
  SHINY_GLIM_CITY: [
    ['ferris-wheel', 40, 196, 250],
    ['statue-of-liberty', 500, 60, 270],
    ['airplane', 320, 20, 120],
    ['taxi', 300, 386, 130],
    ['bus', 90, 410, 110],
    ['helicopter', 90, 40, 110],
  ],
  SHINYTV: [
    ['spouting-whale', 400, 70, 300],
    ['octopus', 20, 250, 220],
    ['tropical-fish', 230, 60, 130],
    ['dolphin', 60, 30, 160],
    ['crab', 560, 390, 120],
    ['spiral-shell', 340, 400, 90],
  ],
  CELEBRATIONS: [
    ['birthday-cake', 152, 160, 250],
    ['balloon', 56, 90, 130],
    ['party-popper', 366, 130, 130],
    ['clown-face', 62, 300, 120],
    ['wrapped-gift', 360, 316, 110],
    ['pinata', 222, 24, 118],
  ],
};

/** What the cards hide. */
export function hidden(skin: Skin): Svg {
  const { size, cuts } = cuttings[skin];
  const [width, height] = size;
  const all = skin === 'CELEBRATIONS' ? oval(width / 2, height / 2, width / 2) : box(0, 0, width, height);
  return within(
    all,
    background(worlds[skin].behind, width, height),
    skin === 'CELEBRATIONS' ? rays(width / 2, height / 2, width / 2, 22, '#ffffff', 0.55) : '',
    props[skin]
      .map(([name, x, y, size]) => halo(x + size / 2, y + size / 2, size * 0.6, '#ffffff', 0.5) + at(x, y, size / 256, noto(name)))
      .join(''),
    // Seams stay, as in every puzzle.
    skin === 'SHINYTV' ? '' : cuts.map(({ outline }) => line(outline, '#ffffff', 2.5, { opacity: 0.4 })).join(''),
  );
}

/** Roofs with windows behind which somebody is still up. */
function nightHouse({ outline, box: [x, y] }: Cut, i: number): Svg {
  const chance = random(i + 5);
  const blue = ['#2c5cb8', '#3448a8', '#1c70a8'][i % 3]!;
  const panes = each(35, (pane) => {
    const [left, top] = [x + 50 + (pane % 7) * 27, y + 48 + Math.floor(pane / 7) * 34];
    const isLit = chance() > 0.62;
    return path(box(left, top, 15, 21, 3), { fill: isLit ? lin(['#fff6b0', '#ffb43c']) : darker(blue, 0.45), opacity: isLit ? 1 : 0.7 });
  });
  return solid([{ d: outline, c: [lighter(blue, 0.3), blue, darker(blue, 0.5)], soft: 4 }], { line: 7 }) + within(outline, panes);
}

/** Paper of the party: stripes, dots and stars. */
function wrapping({ outline, middle: [x, y] }: Cut, i: number): Svg {
  const paper = ['#f2447c', '#ffb41c', '#1cb0e0', '#38b848', '#9a54ee'][i % 5]!;
  const chance = random(i + 3);
  const dots = each(24, () => {
    const [left, top] = [x + (chance() - 0.5) * 210, y + (chance() - 0.5) * 190];
    return i % 2
      ? path(star(left, top, 5, 11, 5), { fill: '#ffffff', opacity: 0.75 })
      : path(oval(left, top, 8), { fill: lighter(paper, 0.7), opacity: 0.85 });
  });
  return solid([{ d: outline, c: [lighter(paper, 0.35), paper, darker(paper, 0.3)], soft: 4 }], { line: 7 }) + within(outline, dots);
}

/** A card from its outside, in its own picture. */
export const cardOf = (skin: 'SHINY_GLIM_CITY' | 'CELEBRATIONS', i: number): Svg => {
  const cut = cuttings[skin].cuts[i]!;
  return at(-cut.box[0], -cut.box[1], 1, skin === 'CELEBRATIONS' ? wrapping(cut, i) : nightHouse(cut, i));
};

const bezel = 13;
const glass = (width: number, height: number) => box(bezel, bezel, width - 2 * bezel, height - 2 * bezel, 26);
/** Snow on a screen that shows nothing yet, and the number of its channel's colour. */
export function snow(width: number, height: number): Svg {
  const chance = random(width);
  const bars = ['#f2f2f2', '#f2e44a', '#4ae0e8', '#4ae05a', '#e84ad0', '#f2444a', '#4a5af2'];
  const bar = (width - 2 * bezel) / bars.length;
  return within(
    glass(width, height),
    bars.map((colour, i) => path(box(bezel + i * bar, 0, bar + 1, height), { fill: darker(colour, 0.42) })).join(''),
    each(190, () =>
      path(box(chance() * width, chance() * height, 4 + chance() * 12, 3), { fill: chance() > 0.5 ? '#ffffff' : '#12041f', opacity: 0.34 }),
    ),
    path(oval(width * 0.3, height * 0.2, width * 0.34, height * 0.2), { fill: '#ffffff', opacity: 0.22 }),
  );
}
/** The set round a screen; its middle is open. */
export const set = (width: number, height: number): Svg =>
  solid([{ d: `${box(1, 1, width - 2, height - 2, 5)}${reversed(width, height)}`, c: ['#ffb068', '#d8541c', '#6c1c18'], soft: 4 }], {
    line: 4,
    drop: false,
  }) + path(oval(width - 24, height - 9, 4), { fill: '#8aff8a' });
/** The glass's outline the other way round, so that it is a hole. */
function reversed(width: number, height: number): string {
  const [w, h, r] = [width - 2 * bezel, height - 2 * bezel, 26];
  return `M${bezel + r} ${bezel}a${r} ${r} 0 0 0 ${-r} ${r}v${h - 2 * r}a${r} ${r} 0 0 0 ${r} ${r}h${w - 2 * r}a${r} ${r} 0 0 0 ${r} ${-r}v${2 * r - h}a${r} ${r} 0 0 0 ${-r} ${-r}z`;
}

/** Round the whole picture. */
export function frame(skin: Skin): Svg {
  const [width, height] = cuttings[skin].size;
  const gold = ['#fff3b0', '#f0b43c', '#8a4a0c'];
  const [x, y] = [width / 2 + 24, height / 2 + 24];
  if (skin === 'CELEBRATIONS')
    return (
      line(oval(x, y, width / 2 + 9), INK, 26) +
      line(oval(x, y, width / 2 + 9), lin(['#ffffff', '#ff9ac8', '#b82c84']), 18) +
      each(24, (i) =>
        turn(i * 15, x, y, path(oval(x, y - width / 2 - 9, 6), { fill: i % 2 ? '#fff6a0' : '#8af4ff', stroke: INK, 'stroke-width': 2 })),
      )
    );
  const edge = box(15, 15, width + 18, height + 18, 16);
  return line(edge, INK, 26) + line(edge, lin(gold), 18) + line(edge, '#fffbe0', 3, { opacity: 0.8 });
}

const heroes: Readonly<Record<Skin, () => Svg>> = {
  SHINY_GLIM_CITY: () => halo(128, 128, 124, '#8ab8ff', 0.8) + noto('night-with-stars') + at(132, 120, 0.5, noto('puzzle-piece')),
  SHINYTV: () => halo(128, 128, 124, '#ffb060', 0.8) + noto('television') + at(132, 120, 0.5, noto('clapper-board')),
  CELEBRATIONS: () => halo(128, 128, 124, '#ff9ad8', 0.8) + noto('party-popper') + at(126, 120, 0.5, noto('balloon')),
};
export const hero = (skin: Skin): Svg => heroes[skin]() + glint(206, 46, 22);

/** Behind some piece of the puzzle are bombs for the blast game. */
export const bubble = (): Svg =>
  solid([{ d: box(4, 4, 192, 124, 34), c: ['#8ab8ff', '#3a6ae0', '#1c2c8c'], high: 0.3 }], {
    line: 9,
    soft: 3,
  }) +
  at(12, 28, 1, flatNoto('puzzle-piece', 70)) +
  path('M84 56h16v-13l23 21l-23 21v-13h-16z', { fill: '#f0661c' }) +
  halo(152, 66, 46, '#ffb03c', 0.8) +
  at(116, 22, 1, flatNoto('bomb', 76));
export const blast = (): Svg =>
  path(oval(128, 128, 116), {
    fill: rad([
      ['#fff0a0', 0, 0.9],
      ['#ff8a1c', 1, 0],
    ]),
  }) + noto('bomb');
/** What flies leaves this light behind it. */
export const trail = (): Svg => halo(64, 64, 63, '#ffffff', 0.95);
