import { sum } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import { int, maybe, num, reader } from '../../runtime/record.ts';
import { segments } from '../../runtime/server/flags.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { usualBet } from '../../stand-in/economy.ts';
import { grants, item } from '../../stand-in/inventory.ts';
import { operators } from '../../stand-in/operators.ts';
import { holdBonus } from '../../store/user-bonuses/stand-in.ts';

operators({ on: [segments.PACHINKO] });

/** By the board's id; the most that it can win, in usual bets. */
export const boards: Readonly<Record<number, { readonly balls: number; readonly bets: number }>> = {
  1: { balls: 10, bets: 40 },
  2: { balls: 25, bets: 120 },
};
/** What a ball brings of its part of that, by the cup in which it lands. */
const cups = [0.1, 0.2, 0.3, 0.5, 1];

/** A board's feature may name other numbers. */
const boardFrom = reader({ boardId: int, balls: maybe(int), maxWin: maybe(num) });

grants(SkuId.PACHINKO, (player, data) => {
  const { boardId, ...own } = boardFrom(data);
  const usual = boards[boardId] ?? boards[1]!;
  const { balls = usual.balls, maxWin = usual.bets * usualBet(player) } = own;
  const random = new Random();
  const shares = Array.from({ length: balls }, () => random.pick(cups)!);
  holdBonus(player, 'PACHINKO_REWARD', [item(SkuId.COINS, Math.round((maxWin * sum(shares)) / balls))]);
});
