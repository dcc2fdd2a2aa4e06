/** Which games the heroes give, and what is in them. */

import { holdMiniGame, paysMiniGame } from '../../bonus/one-click/stand-in.ts';
import { Random } from '../../runtime/random.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { usualBet } from '../../stand-in/economy.ts';
import { hears, Spun } from '../../stand-in/events.ts';
import { isOn } from '../../stand-in/flags.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { heroGameTypes } from './server.ts';

const chance = new Random();

/** A hero grows with the player. */
const heroLevelOf = ({ level }: Player) => (level >= 90 ? 3 : level >= 45 ? 2 : 1);

/** In bets, from the outer end of the drum's scale to the other. */
const coins = [3, 5, 9, 6, 4];
const coinsMultipliers = [0.25, 0.5, 1];

export function holdLion(player: Player, heroLevel = heroLevelOf(player)): string {
  const shuffled = chance.shuffle(coins);
  const wedges = shuffled.map((bets, i) => {
    const coinsAmount = Math.round(bets * usualBet(player));
    const coinsMultiplier = heroLevel === 3 ? chance.pick(coinsMultipliers)! : 0;
    const total = Math.round(coinsAmount * (1 + coinsMultiplier));
    const rewards = [rewardOf(SkuId.COINS, total), ...(heroLevel > 1 ? [rewardOf(SkuId.GEMS, 2 + i)] : [])];
    return { wedgeId: i + 1, info: { winAll: false, clientInfo: undefined, coinsAmount, coinsMultiplier }, rewards };
  });
  return holdMiniGame(player, {
    type: heroGameTypes.LION,
    machine: 0,
    wedges,
    hidesRewards: true,
    info: { level: heroLevel, duration: 12_000 },
  });
}

const packs = [
  { PackageId: 'wolf-small', TotalCount: 3, Rareness: 2 },
  { PackageId: 'wolf-medium', TotalCount: 5, Rareness: 3 },
  { PackageId: 'wolf-large', TotalCount: 8, Rareness: 4 },
];
/** The packs are shown, but not which basket holds which. */
export function holdWolf(player: Player, heroLevel = heroLevelOf(player)): string {
  const heroesOneOfThreeMiniGameRewards = packs.map((pack) => ({
    ...pack,
    Count: 1,
    CardTypes: [{ Type: 'REGULAR', Count: pack.TotalCount }],
  }));
  const wedges = chance.shuffle(packs).map(({ PackageId, TotalCount }, i) => ({
    wedgeId: i + 1,
    info: { winAll: false, clientInfo: undefined, PackageId },
    rewards: [rewardOf(SkuId.GLIM_CARDS, TotalCount)],
  }));
  const info = { level: heroLevel, heroesOneOfThreeMiniGameRewards };
  return holdMiniGame(player, { type: heroGameTypes.WOLF, machine: 0, wedges, hidesRewards: true, info });
}
const rewardOf = (skuId: string, skuValue: number) => ({ info: { skuId, skuValue, skuData: { fsMode: 0 } } });

paysMiniGame(heroGameTypes.LION, (player, _, { rewards }) => {
  grant(
    player,
    rewards.map(({ info: { skuId, skuValue } }) => item(skuId, skuValue)),
  );
});
paysMiniGame(heroGameTypes.WOLF, (player, _, { rewards: [won] }) => {
  const { TotalCount, Rareness } = packs.find((pack) => pack.TotalCount === won!.info.skuValue)!;
  grant(player, [item(SkuId.GLIM_CARDS, { totalCount: TotalCount, topCard: { count: 1, rareness: Rareness } })]);
});

/** The two heroes take turns. */
export const spinsBetweenGames = 160;
const spinsOf = keeps('heroesMiniGames', () => ({ spins: 0, games: 0 }));
hears(Spun, (player, { kind }) => {
  if (kind !== 'spin' || player.level < 10 || !isOn(player, 'heroesMiniGamesFeatureAvailable')) return;
  const kept = spinsOf(player);
  if (++kept.spins % spinsBetweenGames > 0) return;
  if (kept.games++ % 2 === 0) holdLion(player);
  else holdWolf(player);
});
