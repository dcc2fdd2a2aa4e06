/** The mini game: which wheels there are, and on which sectors they stop. */

import type { JackpotPoolType } from '../../../../machine/progressive-jackpot/api.ts';
import { Random } from '../../../../runtime/random.ts';
import type { WheelOption } from './server.ts';

/** In bets, from the wheel's smallest prize to its largest. */
const prizes = [
  [1, 2, 3, 4, 5],
  [6, 8, 10, 12, 15],
  [20, 25, 30, 40, 60],
] as const;
/** What stands on each wheel beside its prizes; the last one has no key. */
const specials: readonly (readonly ('key' | JackpotPoolType)[])[] = [
  ['key', 'MINOR', 'key', 'key', 'MINOR', 'key'],
  ['key', 'MAJOR', 'key', 'MAJOR'],
  ['GRAND', 'GRAND', 'SUPER'],
];
const sectors = [30, 20, 15] as const;

/** From a wheel the player goes on to the next one through a key. */
export type WheelWin = JackpotPoolType | { readonly prizeOnWheel: number };

interface Draw {
  readonly wheels: readonly (readonly WheelOption[])[];
  readonly optionIds: readonly string[];
  /** In coins; nothing where a pool is won. */
  readonly prize: number | undefined;
}

function wheel(at: number, pools: readonly JackpotPoolType[], bet: number): WheelOption[] {
  const count = sectors[at]!;
  const special = specials[at]!.filter((one) => one === 'key' || pools.includes(one));
  const apart = count / special.length;
  return Array.from({ length: count }, (_, i): WheelOption => {
    const one = special.find((_, place) => Math.floor((place + 0.5) * apart) === i);
    const common = { option_id: `${at + 1}-${i + 1}`, option_number: i + 1, prize: undefined, value: 0 };
    if (one === 'key') return { ...common, type: 'GO_TO_STEP', value: at + 2 };
    if (one) return { ...common, type: 'WIN_JACKPOT', value: pools.indexOf(one) + 1 };
    return { ...common, type: 'WIN_MULTIPLIER', prize: prizes[at]![(i * 3) % 5]! * bet };
  });
}

export function drawWheels(pools: readonly JackpotPoolType[], bet: number, win: WheelWin, random: Random): Draw {
  const wheels = sectors.map((_, at) => wheel(at, pools, bet));
  const last = typeof win === 'object' ? win.prizeOnWheel : specials.findIndex((each) => each.includes(win));
  const isWon = ({ type, value }: WheelOption) =>
    typeof win === 'object' ? type === 'WIN_MULTIPLIER' : type === 'WIN_JACKPOT' && pools[value - 1] === win;
  const path = wheels.slice(0, last + 1).map((options, at) => {
    const fitting = options.filter((option) => (at < last ? option.type === 'GO_TO_STEP' : isWon(option)));
    return random.pick(fitting)!;
  });
  return { wheels, optionIds: path.map(({ option_id }) => option_id), prize: path.at(-1)!.prize };
}
