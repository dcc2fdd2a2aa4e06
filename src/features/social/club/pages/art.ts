import { box, oval, star } from '../../../../../assets/draw/shapes.ts';
import { solid } from '../../../../../assets/draw/solid.ts';
import { each, lin, line, path } from '../../../../../assets/draw/svg.ts';
import { METAL } from '../../../../../assets/draw/treasure.ts';
import { art, drawing, icon } from '../../../../../assets/package.ts';

const planks = (width: number, height: number) =>
  each(Math.ceil(height / 50), (row) => {
    const y = row * 50;
    const tone = ['#9c4a24', '#8c3f20', '#a45028'][row % 3]!;
    return (
      path(box(0, y, width, 50), { fill: lin([tone, '#5e2418']) }) +
      line(`M0 ${y}H${width}`, '#3c1020', 3, { opacity: 0.7 }) +
      line(`M0 ${y + 3}H${width}`, '#ffd8a0', 1.2, { opacity: 0.25 }) +
      each(3, (i) => {
        const x = (i * 310 + row * 137) % width;
        return (
          line(`M${x} ${y}V${y + 50}`, '#3c1020', 3, { opacity: 0.6 }) + path(oval(x + 8, y + 25, 3), { fill: '#ffcf6a', opacity: 0.8 })
        );
      })
    );
  });

/** A captain's cap, 200 by 116. */
const cap = () =>
  solid(
    [
      { d: 'M20 52C20 14 60 6 100 6S180 14 180 52L160 74H40z', c: ['#ffffff', '#e4ecf8', '#a8b8d4'], soft: 5 },
      { d: 'M36 60H164L166 88H34z', c: ['#4a6ce0', '#1c2c8c', '#0c1250'], soft: 3, seam: 4 },
      { d: 'M26 88Q100 74 174 88Q150 112 100 112T26 88z', c: ['#3c4c8c', '#141c4c', '#060a24'], soft: 4, seam: 4, high: 0.9 },
      { d: star(100, 58, 5, 24, 11), c: METAL, soft: 2, seam: 4 },
    ],
    { line: 8 },
  );

const bubble = () =>
  path('M24 18H128L144 2L160 18H276Q294 18 294 36V102Q294 118 276 118H24Q6 118 6 102V36Q6 18 24 18z', {
    fill: lin(['#ffffff', '#fff0d0']),
    stroke: '#7a3414',
    'stroke-width': 5,
    'stroke-linejoin': 'round',
  });

export default art('GlimClub', {
  pictures: {
    planks: drawing(860, 450, () => planks(860, 450), { over: 0, maxScale: 1.5 }),
    cap: drawing(200, 116, cap),
    bubble: drawing(300, 122, bubble, { over: 4 }),
    spins: icon('slot-machine', 96),
    wins: icon('trophy', 96),
    'big-wins': icon('party-popper', 96),
    'coins-won': icon('money-bag', 96),
    'golden-spin': icon('ferris-wheel', 96),
    lotto: icon('pool-8-ball', 96),
    'lotto-deluxe': icon('admission-tickets', 96),
    'double-xp': icon('high-voltage', 96),
    'free-coins': icon('coin', 96),
    cards: icon('joker', 96),
  },
});
