import { glint, halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval, poly, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Svg } from '../../../../assets/draw/svg.ts';
import { METAL } from '../../../../assets/draw/treasure.ts';

const fire = ['#fff2a0', '#ff8a1c', '#d41c3c'];
const violet = ['#e0b0ff', '#9a3ce8', '#48108c'];

/** On a field of 256. A heat star burns. */
export const rushStar = (isHot: boolean): Svg =>
  solid([
    ...(isHot ? [{ d: star(128, 128, 12, 122, 84), c: fire, soft: 5, seam: 6 }] : []),
    { d: star(128, 132, 5, isHot ? 92 : 116, isHot ? 48 : 60), c: METAL, soft: 7 },
  ]) + glint(100, 84, 16);

/** A star that races by, and its tails. */
export const shootingStar = (): Svg =>
  halo(150, 110, 104, '#ffd04a', 0.8, 60) +
  solid(
    [
      { d: 'M8 236Q60 140 132 76L176 124Q96 172 8 236z', c: ['#ffe27a', '#ff7a10', '#c01c6c'], soft: 5 },
      { d: 'M30 248Q96 190 150 110L182 146Q120 206 30 248z', c: violet, soft: 4 },
    ],
    { line: 8 },
  ) +
  at(70, -6, 0.72, rushStar(false)) +
  glint(214, 40, 18) +
  glint(70, 150, 10);

export const rushLogo = (): Svg => at(-6, 0, 1.02, shootingStar());

/** A ball of a pachinko board; a jackpot ball burns. */
export const ball = (isHot: boolean): Svg =>
  (isHot ? at(-14, -40, 1.1, noto('fire')) : halo(128, 128, 110, '#c8e8ff', 0.6)) +
  solid([{ d: oval(128, isHot ? 152 : 128, isHot ? 70 : 92), c: isHot ? METAL : ['#ffffff', '#b8c8e8', '#5a6898'], soft: 12 }]) +
  glint(isHot ? 104 : 96, isHot ? 122 : 92, 20);

const jackpotTones = [
  ['#b8f8a0', '#3cb83c', '#0c6430'],
  ['#a8e8ff', '#2c90f0', '#103c9c'],
  ['#ffb0c0', '#f03058', '#8c0c3c'],
];
/** A cup with a gem, from the mini to the major jackpot. */
export const jackpot = (grade: number): Svg =>
  solid([
    { d: 'M36 96H220L192 226Q128 246 64 226z', c: METAL, soft: 7 },
    { d: poly([[128, 16], [190, 62], [166, 132], [90, 132], [66, 62]]), c: jackpotTones[grade]!, soft: 8, seam: 6 }, // prettier-ignore
  ]) + glint(104, 56, 16);

/** Towers with lit windows below a violet sky, and streaks of light. */
export function skyline(width: number, height: number): Svg {
  const chance = random(31);
  const ground = height * 0.86;
  return (
    path(box(0, 0, width, height), { fill: lin(['#3a1080', '#8a2cb8', '#f0588c', '#ffb04a']) }) +
    halo(width * 0.72, ground, 330, '#ffe27a', 0.7) +
    path(box(0, ground - 70, width, height), { fill: '#2c0e60' }) +
    each(26, (i) => {
      const [x, tall, wide] = [(i * width) / 25 - 24, 90 + chance() * 220, 40 + chance() * 26];
      const lights = each(14, () =>
        path(box(x + 6 + Math.floor(chance() * 4) * 9, ground - tall + 12 + Math.floor(chance() * 9) * 14, 5, 7), {
          fill: '#ffe27a',
          opacity: 0.75,
        }),
      );
      return path(box(x, ground - tall, wide, tall + 90), { fill: lin(['#6a2cc0', '#2c0e60']) }) + lights;
    }) +
    each(16, (i) => {
      const y = 30 + chance() * height * 0.6;
      const x = chance() * width;
      return line(`M${x} ${y}l${90 + chance() * 140} ${-30}`, i % 2 ? '#ffffff' : '#ffd04a', 3, { opacity: 0.25 });
    })
  );
}

/** A page of the track: one lane of light, so that two pages meet without a seam. */
export function road(width: number, height: number): Svg {
  const y = height - 66;
  return (
    path(box(0, y - 26, width, 66), { fill: lin(['#4c2c84', '#1c0a40']) }) +
    path(box(0, y - 30, width, 5), { fill: '#ff9a2c' }) +
    path(box(0, y + 40, width, 5), { fill: '#ff9a2c' }) +
    each(12, (i) =>
      path(
        poly([
          [i * 64 + 10, y - 6],
          [i * 64 + 32, y - 6],
          [i * 64 + 44, y + 7],
          [i * 64 + 32, y + 20],
          [i * 64 + 10, y + 20],
          [i * 64 + 22, y + 7],
        ]),
        { fill: '#ffd04a', opacity: 0.35 },
      ),
    )
  );
}
