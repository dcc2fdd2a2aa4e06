import { isQuestEdition } from '../../../machine/editions.ts';
import type { Player } from '../../../stand-in/player.ts';
import { heldBonusGames, playsBonusGame } from '../../games.stand-in.ts';
import { keyIn } from '../../progress-map/keys.ts';
import { extraFor, hikeOf, prizeAt } from '../../progress-map/pinecrest.rules.stand-in.ts';
import { superCoinGrabType, wheelItems, wheelType } from '../../progress-map/pinecrest.ts';
import { oneSpinRules } from '../wheels/one-spin.stand-in.ts';

/** In bets. Each wheel of the hike is richer than the one before. */
const prizes = [2, 5, 3, 10, 2, 6, 4, 15];
export const wheels = wheelItems.map((_, wheel) =>
  oneSpinRules(
    [wheelType(wheel)],
    prizes.map((prize) => {
      const bets = prize * (1 + wheel / 2);
      return { chance: 1 / prize, prize: { bets }, reward: (bet) => ({ type: 'COINS', value: bets * bet, info: { amount: bets * bet } }) };
    }),
  ),
);

interface Table {
  /** In average bets. */
  readonly start: number;
  readonly extra: number;
  isTaken: boolean;
}
/** It pays nothing itself: the coins land in the machine. */
export const prizeTable = playsBonusGame<Table>({
  types: [superCoinGrabType],
  begin: (_, owner) => {
    const hike = owner && hikeOf(owner.player, keyIn(isQuestEdition(owner.machine), 'PINECREST'));
    return { start: prizeAt(hike?.position ?? 4), extra: extraFor(hike?.repeats ?? 0), isTaken: false };
  },
  choices: () => [0],
  play: (table) => void (table.isTaken = true),
  prize: ({ isTaken }) => (isTaken ? {} : undefined),
  tell: ({ start, extra, isTaken }, bet) => ({
    combinations: [start, extra].map((bets, combinationId) => ({ combinationId, rewards: [{ type: 'COINS', value: bets * bet }] })),
    selectedItems: isTaken ? [{ itemId: 0 }] : [],
    info: { roundId: Number(isTaken) },
  }),
});
/** What the coin grab with which a player goes on in this machine begins with, in coins. */
export function tableOf(player: Player, machine: number): number {
  const held = heldBonusGames(player, superCoinGrabType).find((each) => each.machine === machine);
  const { start, extra } = (held?.game ?? { start: 0, extra: 0 }) as Table;
  return (start + extra) * (held?.bet ?? 0);
}
