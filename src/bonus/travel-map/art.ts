import { COLOURS } from '../../../assets/draw/colours.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { random } from '../../../assets/draw/random.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, group, lin, line, path, type Svg } from '../../../assets/draw/svg.ts';
import { art, drawing, icon } from '../../../assets/package.ts';
import { bell, pluck, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';
import { range } from '../../runtime/numbers.ts';
import { buildingPictures, ground } from '../progress-map/drawings.ts';

const trees = (x: number, y: number, chance: () => number) =>
  each(4, (i) => {
    const [cx, cy, r] = [x + 20 + (i % 2) * 32 + chance() * 6, y + 20 + Math.floor(i / 2) * 30 + chance() * 8, 8 + chance() * 4];
    return path(oval(cx, cy + 3, r), { fill: '#3c8c3c', opacity: 0.6 }) + path(oval(cx, cy, r), { fill: lin(['#8ce070', '#3ca048']) });
  });
/** Roofs, each with a ridge. */
const houses = (x: number, y: number, chance: () => number) =>
  each(4, (i) => {
    if (chance() < 0.3) return '';
    const [left, top] = [x + 13 + (i % 2) * 26, y + 13 + Math.floor(i / 2) * 26];
    const roof = roofs[Math.floor(chance() * roofs.length)]!;
    return (
      path(box(left, top + 3, 22, 20, 3), { fill: '#a87848', opacity: 0.45 }) +
      path(box(left, top, 22, 20, 3), { fill: lin(roof) }) +
      line(`M${left + 2} ${top + 10}h18`, '#ffffff', 1.5, { opacity: 0.6 })
    );
  });
const roofs = [
  ['#f8b09c', '#d8745c'],
  ['#f4c88c', '#d89850'],
  ['#a8c8e8', '#7498c4'],
  ['#e0b0d8', '#b47cac'],
];

/** Streets from above, with houses, parks and a river. */
function city(width: number, height: number): Svg {
  const chance = random(444);
  const step = 74;
  const blocks = each(Math.ceil(width / step) * Math.ceil(height / step), (i) => {
    const [x, y] = [(i % Math.ceil(width / step)) * step, Math.floor(i / Math.ceil(width / step)) * step];
    const isPark = chance() < 0.24;
    const block = path(box(x + 7, y + 7, step - 14, step - 14, 9), { fill: lin(isPark ? ['#b8ec8a', '#6cc45a'] : ['#fff0cc', '#f4d8a0']) });
    return block + group({ opacity: 0.55 }, (isPark ? trees : houses)(x, y, chance));
  });
  const river = `M${width * 0.62} -20C${width * 0.5} ${height * 0.3} ${width * 0.78} ${height * 0.6} ${width * 0.6} ${height + 20}`;
  return (
    path(box(0, 0, width, height), { fill: lin(['#e8b878', '#c88c50']) }) + blocks + line(river, '#2c8ad8', 50) + line(river, '#6cc8f8', 40)
  );
}

const shallows = (x: number, y: number, r: number) => path(oval(x, y, r * 1.7, r), { fill: '#a8f4f0', opacity: 0.5 });
const sand = (x: number, y: number, r: number) => path(oval(x, y, r * 1.3, r * 0.7), { fill: lin(['#ffeab0', '#e8b868']) });
/** Whoever lives at sea stands on one of these. */
const island = () => shallows(90, 48, 46) + sand(90, 46, 52);

/** Open water with sandbanks. */
function sea(width: number, height: number): Svg {
  const chance = random(507);
  const waves = each(60, () => {
    const [x, y] = [chance() * (width - 60) + 10, chance() * (height - 20) + 10];
    return line(`M${x} ${y}q9 -10 18 0t18 0`, '#d0fbff', 4, { opacity: 0.5 });
  });
  const banks = range(9).map(() => [chance() * (width - 160) + 80, chance() * (height - 120) + 60, 14 + chance() * 16] as const);
  return (
    path(box(0, 0, width, height), { fill: lin(['#38c8e8', '#1478c8']) }) +
    waves +
    banks.map((bank) => shallows(...bank)).join('') +
    banks.map((bank) => sand(...bank)).join('') +
    group(
      { opacity: 0.85 },
      at(width * 0.045, height * 0.76, 0.4, noto('compass')),
      at(width * 0.7, height * 0.04, 0.36, noto('spouting-whale')),
    )
  );
}

const dot = (tones: readonly [string, string, string]) =>
  drawing(32, 32, () => solid([{ d: oval(16, 16, 12), c: tones, round: true, soft: 2 }], { line: 5, drop: false }));

const icons = {
  station: 'station',
  fair: 'ferris-wheel',
  fountain: 'fountain',
  hotel: 'hotel',
  stadium: 'stadium',
  harbour: 'anchor',
  castle: 'castle',
  volcano: 'volcano',
  idol: 'moai',
  palms: 'desert-island',
};

export default art('ProgressMapsModule', {
  pictures: {
    ...buildingPictures,
    ...ground(city, 'city', [1120, 470], [640, 930]),
    ...ground(sea, 'sea', [1120, 470], [640, 930]),
    dot: dot([COLOURS.red[0], COLOURS.red[1], COLOURS.red[2]]),
    'dot-gold': dot([COLOURS.gold[0], COLOURS.gold[1], COLOURS.gold[2]]),
    island: drawing(180, 96, island, { over: 0 }),
    taxi: icon('taxi', 110),
    boat: icon('sailboat', 110),
    ticket: icon('ticket', 64),
    ...Object.fromEntries(Object.entries(icons).map(([name, noto]) => [name, icon(noto, 128)])),
  },
  sounds: {
    journey: effect(1.4, -21, (into) => {
      run(into, [60, 64, 67, 72, 76], 0.1, pluck, { level: 0.7 });
      run(into, [79, 84], 0.16, bell, { at: 0.55, level: 0.6 });
    }),
    // Each of the path's jumps lands on a higher note, until the last one rings.
    ...Object.fromEntries(
      [60, 64, 67, 72].map((note, i) => [
        `jump-${i}`,
        effect(1.4, -20, (into) => {
          run(into, [note, note + 4, note + 7], 0.09, pluck, { level: 0.7 });
          run(into, i === 3 ? [84, 88, 91] : [note + 12], 0.11, bell, { at: 0.68, level: 0.6 });
        }),
      ]),
    ),
  },
});
