import { gameRoute } from '../../machine/answer.ts';
import { winJackpot } from '../../machine/kit/jackpots.stand-in.ts';
import { usualTiers } from '../../machine/kit/jackpots.ts';
import { activeReels } from '../../machine/kit/reel-selector.stand-in.ts';
import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { rangeWithout } from '../../runtime/numbers.ts';
import { game, itemCount, matches, multiplierItem, partAt, WinTypeCoins, WinTypeFreeSpin } from './tiger-pick.ts';

const route = gameRoute(game);
const [freeSpins, coins] = [8, 10]; // the second in bets
const tiers: readonly (readonly [keyof typeof usualTiers, number])[] = [
  ['mini', 20],
  ['minor', 6],
  ['major', 1],
  ['grand', 0.05],
];
const multipliers: readonly (readonly [number, number])[] = [
  [2, 6],
  [3, 3],
  [5, 1],
];
const teaser = 0.015;
/** By the last active reel: where fewer reels have stripes, the tiger comes more often, and the machine gives back the same. */
const moreTigers = [0.0366, 0.0236, 0.007, 0.0016, 0];
const chosenReels = activeReels(moreTigers.length);

interface Hidden {
  readonly itemType: string;
  readonly value: number;
}
/** Whichever items are opened, what is in them comes in this order. */
const jungle = kept(game, () => ({ order: [] as readonly Hidden[], picked: [] as number[], wanted: '' }));

function hide({ random, state }: ServerSpin, wanted: string): readonly Hidden[] {
  const three = (itemType: string, value: number) => Array.from({ length: matches }, (): Hidden => ({ itemType, value }));
  const tier = random.weighted(tiers);
  const [pair, other] = [random.weighted(multipliers), 2];
  const multiplier = (value: number): Hidden => ({ itemType: multiplierItem, value });
  const prizes = [three(WinTypeFreeSpin, freeSpins), three(WinTypeCoins, coins * state.bet), three(tier.toUpperCase(), usualTiers[tier])];
  const order = random.shuffle([...prizes.flat(), multiplier(pair), multiplier(pair), multiplier(pair === other ? 3 : other)]);
  const first = wanted === 'JACKPOT' ? tier.toUpperCase() : wanted;
  const isFirst = ({ itemType, value }: Hidden) => itemType === first || (itemType === multiplierItem && value === pair);
  return wanted ? [...order.filter(isFirst), ...order.filter((each) => !isFirst(each))] : order;
}

function pay(spin: ServerSpin, { itemType, value }: Hidden, multiplier: number): void {
  if (itemType === WinTypeFreeSpin) spin.winFreeSpins(value * multiplier);
  else if (itemType === WinTypeCoins) spin.won += value * multiplier;
  else winJackpot(spin, itemType.toLowerCase(), value * multiplier);
}

function pick(spin: ServerSpin): void {
  const mine = jungle(spin);
  const closed = rangeWithout(itemCount, mine.picked);
  mine.picked.push(spin.pickOf(closed));
  const opened = mine.order.slice(0, mine.picked.length);
  const last = opened.at(-1)!;
  const isOver = last.itemType !== multiplierItem && opened.filter(({ itemType }) => itemType === last.itemType).length === matches;
  if (!isOver) return void (spin.state.bonus = route);
  const pair = multipliers.find(([by]) => opened.filter(({ itemType, value }) => itemType === multiplierItem && value === by).length === 2);
  pay(spin, last, pair?.[0] ?? 1);
  const rest = mine.order.slice(mine.picked.length);
  spin.own['bonusGame'] = {
    ...tell(spin),
    items: [...itemsOf(mine), ...rest.map((each, i) => ({ id: closed.filter((id) => !mine.picked.includes(id))[i]!, ...each }))],
    winType: last.itemType,
    winAmount: spin.won,
  };
  // What follows is told by the number of free spins alone.
  if (spin.freeSpinsWon) Object.assign(spin.own, { freespins: undefined, freeSpinMode: undefined });
  Object.assign(mine, { picked: [], order: [] });
}

const itemsOf = ({ order, picked }: ReturnType<typeof jungle>) => picked.map((id, i) => ({ id, ...order[i]! }));
const tell = (spin: ServerSpin) => ({ items: itemsOf(jungle(spin)), selectedItemIds: [...jungle(spin).picked] });

const showTiger = ({ grid }: ServerSpin, reels = grid.length) =>
  grid.slice(0, reels).forEach((lines, reel) => lines.forEach((_, line) => (lines[line] = partAt(reel, line))));

const lead =
  (wanted = ''): Deal =>
  (spin) => {
    if (spin.kind !== 'spin') return;
    showTiger(spin);
    spin.mark('MiniGameTrigger', spin.cells);
    spin.give({ bonus: game });
    Object.assign(jungle(spin), { order: hide(spin, wanted), picked: [] });
  };

export const serverRules: ServerRules = {
  features: {
    tigerPick: {
      luck: { tigerPick: lead() },
      // Now and then only a part of the tiger can be seen.
      always: (spin) => {
        if (spin.kind !== 'spin' || spin.deal || !spin.cells.every((cell) => isPlain(spin, cell))) return;
        if (spin.random.chance(moreTigers[chosenReels(spin).last]!)) lead()(spin);
        else if (spin.random.chance(teaser)) showTiger(spin, 2 + spin.random.next(2));
      },
      tell: (spin) => void (spin.state.bonus === route && (spin.own['bonusGame'] = tell(spin))),
      routes: { [route]: pick },
      deals: { tigerFreeSpins: lead(WinTypeFreeSpin), tigerCoins: lead(WinTypeCoins), tigerJackpot: lead('JACKPOT') },
    },
  },
};
