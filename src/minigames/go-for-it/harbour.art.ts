/*
 * Draws the game's pictures as SVG text: the quay, the table, the cards and what is made from
 * them. Each function joins strings, and what comes later in a string is painted over what came
 * before, so the order of the parts matters. The cards share one outline and size, and `back` is
 * used again for the top of a pile and for the captain.
 */
import { background } from '../../../assets/draw/background.ts';
import { darker, INK, lighter } from '../../../assets/draw/colours.ts';
import { glint, halo } from '../../../assets/draw/light.ts';
import { flatNoto, noto } from '../../../assets/draw/noto.ts';
import { random } from '../../../assets/draw/random.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, group, lin, line, path, rad, type Svg, turn, within } from '../../../assets/draw/svg.ts';
import { themeOf } from '../../../assets/faces/theme.ts';
import { families, PARROT, WAVE } from './cards.ts';

const night = themeOf({ machine: 71, scenery: 'harbour', light: 'blue dusk', frame: 'timber' });
/** The quay at dusk, 1600 by 1600. The table covers all but its sky. */
export const quay = (): Svg => background(night, 1600, 1600);

/**
 * Three strokes along one path: dark ink that shows 4 units on either side, the pale rope, and
 * short dashes across it for the twist.
 */
const rope = (d: string, width: number): Svg =>
  line(d, INK, width + 8) + line(d, '#e8c88a', width) + line(d, '#a8783c', width, { 'stroke-dasharray': '3 13', 'stroke-linecap': 'butt' });

/** A table of planks, rope round its edge: 1500 by 1000. */
export function table(): Svg {
  // Used three times, for the shadow, for clipping the planks and for the rope, so that they all
  // follow the same edge.
  const top = 'M150 40H1350Q1430 40 1450 110L1494 1000H6L50 110Q70 40 150 40z';
  // Drawn from in sequence, 20 times for each plank; one call more or less changes the grain of
  // everything after it.
  const chance = random(9);
  // Planks narrow towards the back, as their top corners are pulled a tenth of the way to the
  // middle at 750: plank 0 starts at 0 below and at 75 above. They are 152 wide at a step of 150,
  // so that no gap shows between them.
  const plank = (i: number) => {
    const x = i * 150;
    const tone = ['#b8703a', '#a45e2c', '#c47c42', '#9c5628'][i % 4]!;
    return (
      path(`M${750 + (x - 750) * 0.9} 0L${x} 1000h152L${750 + (x - 598) * 0.9} 0z`, {
        fill: lin([lighter(tone, 0.12), tone, darker(tone, 0.35)]),
      }) +
      each(5, (j) =>
        line(
          `M${x + 20 + j * 24} ${80 + chance() * 200}q${chance() * 20 - 10} 220 ${chance() * 16 - 8} ${420 + chance() * 200}`,
          darker(tone, 0.3),
          3,
          { opacity: 0.4 },
        ),
      ) +
      line(`M${750 + (x - 750) * 0.9} 0L${x} 1000`, '#4c2010', 6)
    );
  };
  // The rope comes last and lies outside the clipping, where it covers the cut ends of the planks.
  return (
    path(top, { fill: '#12041f', opacity: 0.5, transform: 'translate(0 16)' }) +
    within(
      top,
      each(10, plank),
      path(oval(750, 420, 700, 460), {
        fill: rad([
          ['#ffd890', 0, 0.55],
          ['#ffb050', 0.6, 0.16],
          ['#ffb050', 1, 0],
        ]),
      }),
      turn(-14, 1332, 240, group({ opacity: 0.92 }, at(1242, 150, 1, flatNoto('compass', 150)))),
      turn(12, 1296, 560, group({ opacity: 0.92 }, at(1238, 486, 1, flatNoto('world-map', 142)))),
    ) +
    rope(top, 16)
  );
}

export const [cardWidth, cardHeight] = [130, 182];
/**
 * Set in by 3, since half of the 5 wide outline lies outside the path and would otherwise be cut
 * off.
 */
const edge = box(3, 3, cardWidth - 6, cardHeight - 6, 14);
/**
 * Every id that `card` may be given needs an entry here, for the lookup there doesn't check.
 */
const colours: Readonly<Record<number, string>> = {
  1: '#2c5ca8',
  2: '#c8342c',
  3: '#8a3cb8',
  4: '#e0641c',
  5: '#1c9c8c',
  6: '#c8902c',
  [PARROT]: '#2ca83c',
  [WAVE]: '#143c8c',
};

/** Parchment with a picture, and small ones in two corners. */
export function card(id: number): Svg {
  const name = id === PARROT ? 'parrot' : id === WAVE ? 'water-wave' : families[id as keyof typeof families];
  const colour = colours[id]!;
  // The same small picture serves two corners: turned by 180 degrees about 65, 91, the middle of
  // the card, it moves from 10, 10 to the far corner.
  const corner = at(10, 10, 1, flatNoto(name, 26));
  const isJoker = id === PARROT || id === WAVE;
  return (
    path(edge, {
      fill: isJoker ? lin([lighter(colour, 0.75), lighter(colour, 0.3)]) : lin(['#fffaea', '#f4deb0']),
      stroke: INK,
      'stroke-width': 5,
    }) +
    path(box(9, 9, cardWidth - 18, cardHeight - 18, 9), { fill: 'none', stroke: colour, 'stroke-width': 4 }) +
    halo(65, 91, 54, lighter(colour, 0.4), 0.55) +
    at(13, 39, 104 / 256, noto(name)) +
    corner +
    turn(180, 65, 91, corner) +
    (isJoker ? path(star(108, 24, 5, 11, 5), { fill: '#ffd23c', stroke: INK, 'stroke-width': 2 }) : '')
  );
}
/**
 * The parchment and frame of an ordinary card without its picture; the scene uses it for the
 * front.
 */
export const blank = (): Svg =>
  path(edge, { fill: lin(['#fffaea', '#f4deb0']), stroke: INK, 'stroke-width': 5 }) +
  path(box(9, 9, cardWidth - 18, cardHeight - 18, 9), { fill: 'none', stroke: '#c8902c', 'stroke-width': 4 });

/** Waves under a moon, and an anchor. */
export const back = (): Svg =>
  path(edge, { fill: '#fff4d8', stroke: INK, 'stroke-width': 5 }) +
  within(
    box(10, 10, cardWidth - 20, cardHeight - 20, 8),
    path(box(0, 0, cardWidth, cardHeight), { fill: lin(['#1c4c8c', '#0c7c94', '#0a3c64']) }),
    each(9, (row) =>
      each(5, (i) => line(`M${i * 32 - (row % 2) * 16} ${row * 22 + 12}q8 -11 16 0t16 0`, '#8ae8f0', 2.5, { opacity: 0.5 })),
    ),
  ) +
  path(oval(65, 91, 36), { fill: rad(['#ffe9a0', '#f0a828', '#8a4a0c'], [0.4, 0.35, 0.8]), stroke: INK, 'stroke-width': 4 }) +
  at(38, 64, 1, flatNoto('anchor', 54));

/** Cards left of a deck, one on the other: 150 by 202. */
export const pile = (isJokers: boolean): Svg =>
  each(4, (i) =>
    at(i * 4, 16 - i * 4, 1, i < 3 ? path(edge, { fill: isJokers ? '#c8f0e0' : '#f4deb0', stroke: INK, 'stroke-width': 5 }) : back()),
  ) + (isJokers ? at(62, 50, 84 / 256, noto('parrot')) : '');

/**
 * Laid out on a square of 256 with its middle at 128: the glow first, a tilted card back on it,
 * and the parrot in front.
 */
export const captain = (): Svg =>
  halo(128, 128, 124, '#ffd890', 0.8) +
  turn(-12, 128, 128, at(20, 36, 1.05, back())) +
  at(84, 60, 0.66, noto('parrot')) +
  glint(206, 52, 22);

/** What the last card left: an empty place on the planks. */
export const place = (): Svg =>
  path(edge, { fill: '#2c1008', opacity: 0.35 }) + line(edge, '#ffd890', 3, { opacity: 0.6, 'stroke-dasharray': '10 9' });

/** An old sheet for lists, which stretches. */
export const parchment = (): Svg => solid([{ d: box(4, 4, 112, 72, 12), c: ['#fff6d8', '#f0d49a', '#c89858'], soft: 4 }], { line: 6 });
