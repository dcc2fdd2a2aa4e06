/*
 * Paints a distant town, a veil of mist and then the terrace with its furniture, under a string of
 * lamps. Towers are made afresh for each place in their row, with sizes, tones and lit windows
 * from the painter's chance. Tank, chimneys, tree and parasol are fixed drawings around 0, 0. The
 * floor covers the feet of the balustrade, so it has to follow it.
 */
import { box, oval } from '../shapes.ts';
import { at, each } from '../svg.ts';
import { painted } from './painter.ts';

/** A terrace high over the town: chimneys, a water tank, trees in pots and a string of lamps. */
export const rooftops = painted((p) => {
  const tower = () => {
    // `wide` is half the width. Squaring the draw favours low towers: 0.5 gives a height of 122.5,
    // out of a range from 60 to 310.
    const [wide, high] = [30 + p.chance() * 26, 60 + p.chance() ** 2 * 250];
    // Windows fill three columns with a floor for each full 24 units, so a height of 122.5 has 15
    // places, and about 55 in 100 are lit. Their reach of 0 leaves out the glow around them.
    return (
      p.shaded(box(-wide, -high, 2 * wide, high + 90, 3), p.pick(['#8c84c0', '#a888b8', '#7c98c8']), 0.55) +
      each(Math.floor(high / 24) * 3, (i) =>
        p.chance() > 0.45 ? p.lamp(box((i % 3) * wide * 0.55 - wide * 0.7, 14 - high + Math.floor(i / 3) * 24, 8, 11), 0, 0, 0) : '',
      )
    );
  };
  const tank =
    p.stroke('M-44 0L-32 -96M44 0L32 -96M-38 -48H38M-38 -6L34 -90M38 -6L-34 -90', '#5c3c44', 7) +
    p.rounded(box(-52, -190, 104, 100, 6), '#b8703c') +
    p.stroke('M-52 -164H52M-52 -116H52', '#5c3c44', 5) +
    p.shaded('M-62 -188L0 -244L62 -188z', '#7c4858');
  const chimney = (x: number) =>
    at(
      x,
      0,
      1,
      p.shaded(box(-24, -110, 48, 116), '#c8604c'),
      p.shaded(box(-30, -118, 60, 16, 3), '#e8a888'),
      p.shaded(box(-18, -140, 14, 24) + box(6, -140, 14, 24), '#a04838'),
    );
  // The nine blossoms form a grid of three by three, from -26, -186 to 26, -138.
  const tree =
    p.shaded('M-30 -62H30L22 4H-22z', '#e07848') +
    p.shaded(box(-35, -72, 70, 15, 5), '#f09868') +
    p.stroke('M0 -70V-130', '#7c4828', 7) +
    p.shaded(oval(0, -160, 46) + oval(-20, -136, 28) + oval(22, -136, 28), '#3ca048') +
    each(9, (i) => p.flat(oval((i % 3) * 26 - 26, Math.floor(i / 3) * 24 - 186, 5), '#ff88a8'));
  const parasol =
    p.stroke('M0 0V-190', '#fff4e4', 7) +
    each(6, (i) => p.shaded(`M0 -214L${i * 34 - 102} -150a17 12 0 0 0 34 0z`, i % 2 ? '#fffaf0' : p.theme.accent)) +
    p.shaded(box(-56, -70, 112, 10, 5), '#fffaf0');
  // The cord's control point at 92 makes it sink 46 in the middle, and this sine follows it
  // closely. Bulb 0 gets about 9 and bulb 3 about 45; the 6 added below hangs them under the cord.
  const sag = (i: number) => 46 * Math.sin((Math.PI * (i + 0.5)) / 8);
  // Odd rows of tiles shift by 29, half of their spacing. Lamp strings are 320 long and at most
  // 320 apart, so they join across the whole width.
  return [
    p.heavens(0.76, 0.24, 60, 3),
    p.row(0.74, 64, 1, tower, 0.7),
    p.mist(0.76, 0.5),
    p.put(0.16, 0.77, 1, tank, chimney(104)),
    p.put(0.92, 0.78, 1, chimney(0), chimney(-66)),
    p.row(0.83, 36, 1, () => p.rounded('M-6 0Q-16 -22 -7 -48H7Q16 -22 6 0z', '#fff4ec')),
    p.shaded(p.strip(0.755, 0.775), '#fffaf4'),
    p.shaded(p.strip(0.83), '#d89878'),
    each(7, (i) => p.row(0.845 + i * 0.03, 58, 1, () => p.flat(box((i % 2) * 29 - 27, 0, 54, 18, 2), '#f0b898', 0, 0.6))),
    p.put(0.83, 0.85, 1, parasol),
    p.pair(0.2, 0.87, 0.95, tree),
    p.row(
      0.12,
      320,
      1,
      () =>
        p.stroke('M0 0Q160 92 320 0', '#40304c', 2.5) +
        each(8, (i) => p.lamp(oval(i * 40 + 20, sag(i) + 6, 7), i * 40 + 20, sag(i) + 6, 34)),
    ),
  ];
});
