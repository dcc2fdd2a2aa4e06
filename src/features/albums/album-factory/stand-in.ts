/** The server's side: cards that come drive the press, and each thing that it prints is handed out once. */

import { clock } from '../../../runtime/clock.ts';
import { sum } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { hears, LoggedIn } from '../../../stand-in/events.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { dayNumber, seasonal } from '../../../stand-in/time.ts';
import { holdBonus, holdUncollected } from '../../../store/user-bonuses/stand-in.ts';
import { CardsGiven, stakeOf } from '../glim-cards/collection.stand-in.ts';
import { currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { AlbumFactoryServer, NewSubscription, PointsAdded } from './server.ts';

interface Factory {
  points: number;
  readonly collected: number[];
}
export const factoryOf = seasonal('albumFactory', { days: 14 }, (): Factory => ({ points: 0, collected: [] }), keepPrizes);
/** What still lies on the belt at the season's end waits in the inbox. */
function keepPrizes(player: Player, last: Factory): void {
  milestones.forEach(({ rewards }, i) => {
    if (isReached(last, i) && !last.collected.includes(i)) holdUncollected(player, rewards(player));
  });
}
/** For each pack or gift of cards. */
const pointsOfCards = 10;

const milestones: readonly { readonly pointsAmount: number; readonly rewards: (player: Player) => readonly Item[] }[] = [
  { pointsAmount: 20, rewards: (player) => [item(SkuId.COINS, { amount: stakeOf(player, currentAlbum()), enhancementKey: 'x10_coins' })] },
  { pointsAmount: 40, rewards: () => [item(SkuId.CARD_PACK, { amount: 1, rareness: 2, enhancementKey: 'x25_boost7' })] },
  { pointsAmount: 60, rewards: () => [item(SkuId.DAILY_PACK, { amount: 1, configId: 'silver' })] },
  { pointsAmount: 80, rewards: (player) => [item(SkuId.COINS, stakeOf(player, currentAlbum()) * 8)] },
  { pointsAmount: 100, rewards: () => [item(SkuId.GEMS, 60)] },
  { pointsAmount: 150, rewards: () => [item(SkuId.CARD_PACK, { amount: 2, rareness: 5, enhancementKey: 'x50' })] },
  { pointsAmount: 200, rewards: (player) => [item(SkuId.COINS, stakeOf(player, currentAlbum()) * 40)] },
];
const isReached = ({ points }: Factory, milestone: number) =>
  points >= sum(milestones.slice(0, milestone + 1).map(({ pointsAmount }) => pointsAmount));

hears(CardsGiven, (player) => {
  if (!isOn(player, 'Enhancer')) return;
  const factory = factoryOf(player);
  factory.points += pointsOfCards;
  tell(player, PointsAdded, { points: factory.points });
});

/** A prize brings a pack on each of so many days on which the player comes. */
const packDays = 7;
const dailyPacksOf = keeps('dailyPacks', () => ({ left: 0, lastDay: 0, configId: '' }));
function holdDailyPack(player: Player): string {
  const packs = dailyPacksOf(player);
  packs.left--;
  packs.lastDay = dayNumber();
  return holdBonus(player, 'PROMOTION', [item(SkuId.CARD_PACK, { amount: 1, rareness: 3 })], { configId: packs.configId });
}
grants(SkuId.DAILY_PACK, (player, data) => {
  const packs = dailyPacksOf(player);
  const configId = String(data['configId'] ?? '');
  Object.assign(packs, { left: packs.left + packDays, configId });
  tell(player, NewSubscription, { featureName: 'ALBUM_FACTORY', bonusId: holdDailyPack(player), configId });
});
hears(LoggedIn, (player) => {
  const { left, lastDay } = dailyPacksOf(player);
  if (left > 0 && dayNumber() > lastDay) holdDailyPack(player);
});

const stateOf = (player: Player) => {
  const { points, collected, season } = factoryOf(player);
  return {
    points,
    milestones: milestones.map(({ pointsAmount, rewards }, i) => ({
      pointsAmount,
      rewards: rewards(player),
      isOverflow: i === milestones.length - 1,
      isCollected: collected.includes(i),
    })),
    finishTime: season.endsAt - clock.now(),
    openFullProgressOutside: false,
    progressType: 'BAR' as const,
  };
};

export const albumFactoryStandIn = standIn(AlbumFactoryServer, {
  state: (player) => (isOn(player, 'Enhancer') ? stateOf(player) : undefined),
  collect(player, { milestone }) {
    const factory = factoryOf(player);
    const { collected } = factory;
    const one = milestones[milestone] ?? refuse(404, `There is no milestone ${milestone}.`);
    const rewards = one.rewards(player);
    if (collected.includes(milestone)) return { rewards, state: stateOf(player) };
    if (!isReached(factory, milestone)) refuse(409, `Milestone ${milestone} has not been reached.`);
    collected.push(milestone);
    grant(player, rewards);
    tell(player, PointsAdded, { points: factory.points }); // on their other devices it is taken, too
    return { rewards, state: stateOf(player) };
  },
});
