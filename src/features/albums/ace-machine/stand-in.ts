/** The server's side: ace cards bring spins, and each spin wins something. */

import { range } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { hears } from '../../../stand-in/events.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { AceSpinsGiven, stakeOf } from '../glim-cards/collection.stand-in.ts';
import { currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { AceMachineServer, type AceMachineSpin, type PrizeRecord } from './server.ts';

const chance = new Random();

export const aceSpinsOf = keeps('aceMachine', () => ({ spins: 0 }));
hears(AceSpinsGiven, (player, { spins }) => void (aceSpinsOf(player).spins += spins));

const icons = ['coins', 'spade', 'gems', 'pile', 'club', 'pack', 'coins', 'diamond', 'sack', 'heart'];
const reels = 3;

interface Outcome {
  readonly weight: number;
  readonly win: AceMachineSpin['win'];
  /** All reels show it; without one, three different ones do. */
  readonly icon: string;
  readonly prize: (player: Player) => Omit<PrizeRecord, 'name'>;
}
const coins = (stakes: number) => (player: Player) => ({
  prizeData: { packageId: '', amount: stakeOf(player, currentAlbum()) * stakes },
  skuId: SkuId.COINS,
});
const outcomes: readonly Outcome[] = [
  { weight: 48, win: 'SMALL', icon: 'coins', prize: coins(0.25) },
  { weight: 22, win: 'MEDIUM', icon: 'pile', prize: coins(1) },
  { weight: 9, win: 'BIG', icon: 'sack', prize: coins(4) },
  { weight: 12, win: 'MEDIUM', icon: 'gems', prize: () => ({ prizeData: { packageId: '', amount: 10 }, skuId: SkuId.GEMS }) },
  { weight: 7, win: 'BIG', icon: 'pack', prize: () => ({ prizeData: { packageId: 'SILVER', amount: 1 }, skuId: SkuId.CARD_PACK }) },
  { weight: 2, win: 'HUGE', icon: 'spade', prize: coins(25) },
];

export const aceMachineStandIn = standIn(AceMachineServer, {
  state: (player) => ({ configuration: { reels: range(reels).map(() => ({ icons })) }, user: { spins: aceSpinsOf(player).spins } }),
  spin(player) {
    const own = aceSpinsOf(player);
    if (own.spins < 1) refuse(402, 'The player has no spins.');
    own.spins--;
    const { win, icon, prize } = chance.weighted(outcomes.map((one) => [one, one.weight] as const));
    const { prizeData, skuId } = prize(player);
    grant(player, [item(skuId, { amount: prizeData.amount, ...(skuId === SkuId.CARD_PACK && { rareness: 3 }) })]);
    return {
      reelResults: range(reels).map(() => icons.indexOf(icon)),
      prizes: [{ name: icon, prizeData, skuId }],
      win,
      user: { spins: own.spins },
    };
  },
});
