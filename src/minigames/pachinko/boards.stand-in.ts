/** How the boards are built: 100 wide, counted from their middle. */

import { range } from '../../runtime/numbers.ts';
import { PachinkoPinType } from './api.ts';

export type BoardKind = 'regular' | 'heat';

interface BoardPin {
  readonly id: number;
  readonly x: number;
  readonly y: number;
  readonly radius: number;
  readonly kind: keyof typeof PachinkoPinType;
}
interface BoardPlan {
  readonly buckets: number;
  readonly pins: readonly BoardPin[];
}

export const half = 50;
export const top = -47;
/** Where the walls between the buckets begin, and where balls come to rest. */
export const mouth = 42;
export const floor = 49;
export const ballRadius = 2.5;
export const sockets = range(5).map((i) => -40 + 20 * i);

const radii = { PLAIN: 1.1, GOLDEN: 2.4, REWARD: 4.6, JACKPOT: 7.4 } as const;
type Special = readonly [kind: 'GOLDEN' | 'REWARD' | 'JACKPOT', x: number, y: number];

/** A lattice with room around what is larger. `bend` lets its rows hang from the middle to the sides. */
function plan(buckets: number, bend: number, specials: readonly Special[]): BoardPlan {
  const large = specials.map(([kind, x, y]) => ({ kind, x, y, radius: radii[kind] }));
  const lattice = range(9).flatMap((row) =>
    range(row % 2 ? 8 : 9).map((column) => {
      const x = (column - (row % 2 ? 3.5 : 4)) * 10;
      return { kind: 'PLAIN' as const, x, y: -33 + row * 8.2 + bend * (Math.abs(x) / half - 0.5), radius: radii.PLAIN };
    }),
  );
  const isFree = (pin: (typeof lattice)[number]) =>
    large.every((one) => Math.hypot(one.x - pin.x, one.y - pin.y) > one.radius + pin.radius + 2 * ballRadius + 0.8);
  return { buckets, pins: [...large, ...lattice.filter(isFree)].map((pin, id) => ({ id, ...pin })) };
}

export const boardPlans: Readonly<Record<BoardKind, BoardPlan>> = {
  regular: plan(7, 0, [
    ['JACKPOT', 0, -4],
    ['REWARD', -28, 12],
    ['REWARD', 28, 12],
  ]),
  heat: plan(9, -7, [
    ['JACKPOT', 0, 8],
    ['REWARD', -32, -6],
    ['REWARD', 32, -6],
    ['REWARD', -22, 27],
    ['REWARD', 22, 27],
    ['GOLDEN', -16, -22],
    ['GOLDEN', 16, -22],
    ['GOLDEN', -40, 16],
    ['GOLDEN', 40, 16],
    ['GOLDEN', 0, -26],
    ['GOLDEN', -19, 6],
    ['GOLDEN', 19, 6],
    ['GOLDEN', 0, 30],
  ]),
};
