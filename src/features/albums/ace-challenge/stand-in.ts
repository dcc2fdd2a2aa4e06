/** The server's side: aces are counted as they come, and stay counted when the player spends them. */

import { sum } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { hears, LoggedIn } from '../../../stand-in/events.ts';
import { grant, type Item, item } from '../../../stand-in/inventory.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { holdUncollected } from '../../../store/user-bonuses/stand-in.ts';
import { aceSpinsOf } from '../ace-machine/stand-in.ts';
import { AceSpinsGiven, stakeOf } from '../glim-cards/collection.stand-in.ts';
import { currentAlbum, oldAlbum } from '../glim-cards/seasons.stand-in.ts';
import { AceChallengeServer } from './server.ts';

export const acesOf = keeps('aceChallenge', () => ({
  /** By album. */
  found: {} as Record<number, number>,
  paid: {} as Record<number, number>,
}));
hears(AceSpinsGiven, (player, { albumId }) => {
  const { found } = acesOf(player);
  found[albumId] = (found[albumId] ?? 0) + 1;
});

const milestones = [
  { cardsRequired: 2, spins: 5, stakes: 2 },
  { cardsRequired: 6, spins: 10, stakes: 5 },
  { cardsRequired: 12, spins: 20, stakes: 12 },
  { cardsRequired: 25, spins: 50, stakes: 40 },
] as const;
const coinsOf = (player: Player, albumId: number, { stakes }: { readonly stakes: number }) => stakeOf(player, albumId) * stakes;

/** What the player has reached and not been paid for. Its spins are there at once. */
function takePrizes(player: Player, albumId: number): { readonly rewards: readonly Item[]; readonly spins: number } {
  const { found, paid } = acesOf(player);
  const due = milestones.slice(paid[albumId] ?? 0).filter(({ cardsRequired }) => cardsRequired <= (found[albumId] ?? 0));
  if (albumId === oldAlbum || due.length === 0) return { rewards: [], spins: 0 };
  paid[albumId] = (paid[albumId] ?? 0) + due.length;
  const spins = sum(due.map((one) => one.spins));
  aceSpinsOf(player).spins += spins;
  return { rewards: [item(SkuId.COINS, sum(due.map((one) => coinsOf(player, albumId, one))))], spins };
}

/** Only the album of the season is celebrated. What was left of the others waits in the inbox. */
hears(LoggedIn, (player) => {
  for (const albumId of Object.keys(acesOf.peek(player).found).map(Number))
    if (albumId !== currentAlbum()) holdUncollected(player, takePrizes(player, albumId).rewards);
});

export const aceChallengeStandIn = standIn(AceChallengeServer, {
  config: (player, { albumId }) =>
    albumId === oldAlbum
      ? undefined
      : {
          milestoneConfiguration: {
            totalCards: milestones.at(-1)!.cardsRequired,
            currentCards: Math.min(acesOf(player).found[albumId] ?? 0, milestones.at(-1)!.cardsRequired),
            milestones: milestones.map((one) => ({
              spins: one.spins,
              cardsRequired: one.cardsRequired,
              prizes: [{ prizeData: { amount: coinsOf(player, albumId, one) } }],
            })),
          },
        },
  collect(player, { albumId }) {
    const { rewards, spins } = takePrizes(player, albumId);
    return { rewards: grant(player, rewards), spins };
  },
});
