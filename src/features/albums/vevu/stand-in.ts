/** The server's side: an album of four sets for four weeks, and bags whose cards are drawn once. */

import { newId } from '../../../runtime/base/bytes.ts';
import { clock } from '../../../runtime/clock.ts';
import { range } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { spinWorth, usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { coinsWorthBets, grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { type Offer, sells } from '../../../stand-in/sales.ts';
import { type Sent, standIn } from '../../../stand-in/stand-in.ts';
import { seasonal } from '../../../stand-in/time.ts';
import { holdUncollected } from '../../../store/user-bonuses/stand-in.ts';
import { heroesMachines } from '../../in-machine/in-game-store/stand-in.ts';
import { CollectionsServer, type VevuLootBox } from './server.ts';

const chance = new Random();
/** By which the operators and the loot boxes name them. */
export const vevuSetNames = ['SeaHeroes', 'ForestHeroes', 'NightHeroes', 'StarHeroes'] as const;
const [sets, cardsInSet] = [vevuSetNames.length, 5];

interface Bag {
  readonly guid: string;
  readonly isBig: boolean;
}
interface Collection {
  counts: Record<number, number>;
  paid: number[];
  bags: Bag[];
  opened: Record<string, VevuLootBox>;
}
export const collectionOf = seasonal(
  'vevu',
  { days: 28 },
  (): Collection => ({ counts: {}, paid: [], bags: [], opened: {} }),
  keepWhatIsTheirs,
);
/** Full sets that nobody has collected are paid all the same, and closed bags go along into the new season. */
function keepWhatIsTheirs(player: Player, { bags, opened, ...last }: Collection): void {
  const unpaid = range(sets).filter((set) => isFull(last, set) && !last.paid.includes(set));
  for (const set of unpaid) holdUncollected(player, prizeOf(player, set));
  Object.assign(collectionOf(player), { bags, opened });
}

const setIdOf = (set: number) => set + 1;
const cardIdOf = (set: number, card: number) => setIdOf(set) * 100 + card + 1;
const prizeOf = (player: Player, set: number): Item[] => [coinsWorthBets(player, [40, 60, 90, 140][set]!)];
const isFull = ({ counts }: { counts: Record<number, number> }, set: number) =>
  range(cardsInSet).every((card) => (counts[cardIdOf(set, card)] ?? 0) > 0);

/** A big bag has more cards, and the last one is rare. What the other bag would have added is told, too. */
const sizes = { small: 3, big: 5 } as const;
function draw(player: Player, isBig: boolean): VevuLootBox {
  const counts = { ...collectionOf(player).counts };
  const contentOf = (isMissed: boolean) => {
    const set = chance.pick(range(sets))!;
    const Id = cardIdOf(set, chance.weighted([6, 6, 5, 3, 2].map((weight, card) => [card, weight] as const)));
    const before = counts[Id] ?? 0;
    if (!isMissed) counts[Id] = before + 1;
    return {
      Id,
      CollectionSetName: vevuSetNames[set],
      IsExtra: false,
      IsNew: !isMissed && before === 0,
      IsDuplicate: !isMissed && before > 0,
      IsMissed: isMissed,
    };
  };
  const received = range(isBig ? sizes.big : sizes.small).map(() => contentOf(false));
  return { AdditionalInfo: {}, Contents: [...received, ...(isBig ? [] : range(sizes.big - sizes.small).map(() => contentOf(true)))] };
}

function keep(player: Player, { Contents }: Pick<VevuLootBox, 'Contents'>): void {
  const { counts } = collectionOf(player);
  for (const { Id, IsMissed } of Contents) if (!IsMissed) counts[Id] = (counts[Id] ?? 0) + 1;
}

/** One that is bought is opened at once, and the payment tells what was in it. Prizes wait until the player opens them. */
grants(SkuId.VEVU_BAG, (player, { bagType, Contents }) => {
  if (Contents) keep(player, { Contents } as VevuLootBox);
  else collectionOf(player).bags.push({ guid: newId(), isBig: bagType === 'big' });
});
const offers: readonly Offer[] = [
  { cost: 60, currency: 'HERO_COINS', items: [item(SkuId.VEVU_BAG, { amount: 1, bagType: 'small', cards: sizes.small })] },
  { cost: 140, currency: 'HERO_COINS', items: [item(SkuId.VEVU_BAG, { amount: 1, bagType: 'big', cards: sizes.big })] },
  { cost: 25, currency: 'GEMS', items: [item(SkuId.VEVU_BAG, { amount: 1, bagType: 'big', cards: sizes.big })] },
];
/** Who has dressed all heroes needs no more cards until the next season. */
const isDressed = (player: Player) => range(sets).every((set) => isFull(collectionOf(player), set));
sells('VEVU_STORE', (player) => (isDressed(player) ? [] : offers), {
  asPaid: (player, order) => ({
    ...order,
    items: order.items.map(({ skuId, skuData }) =>
      item(skuId, skuId === SkuId.VEVU_BAG ? { ...skuData, ...draw(player, skuData['bagType'] === 'big') } : skuData),
    ),
  }),
});
/** The heroes' own machines give coins for raised bets only. */
hears(Spun, (player, { kind, machine, bet }) => {
  if (kind === 'spin' && isOn(player, 'Vevu') && !heroesMachines.includes(machine) && chance.chance(0.25))
    grant(player, [item(SkuId.GLIM_VEVU_COINS, Math.round(10 * spinWorth(player, bet)))]);
});

export const vevuStandIn = standIn(CollectionsServer, {
  getSegmentedCollectionsStates(player, { collectionSetNames: names }) {
    const own = collectionOf(player);
    if (!isOn(player, 'Vevu')) return { bags: [], assetKey: '' };
    const all = range(sets).map((set) => ({
      id: setIdOf(set),
      name: vevuSetNames[set]!,
      completed: isFull(own, set) && !own.paid.includes(set),
      isPaid: own.paid.includes(set),
      rewards: prizeOf(player, set),
      cards: range(cardsInSet).map((card) => ({ id: cardIdOf(set, card), count: own.counts[cardIdOf(set, card)] ?? 0, active: true })),
    }));
    return {
      activeAlbum: { albumId: own.season.id, averageBet: usualBet(player), sets: all.filter(({ name }) => names?.includes(name) ?? true) },
      bags: own.bags,
      finishTime: own.season.endsAt - clock.now(),
      assetKey: '',
    } satisfies Sent<unknown>;
  },
  openBag(player, { guid }) {
    const own = collectionOf(player);
    const known = own.opened[guid];
    if (known) return { lootBox: known }; // its answer was lost on the way
    const bag = own.bags.find((one) => one.guid === guid) ?? refuse(404, `The player has no bag ${guid}.`);
    own.bags = own.bags.filter((one) => one !== bag);
    const lootBox = draw(player, bag.isBig);
    keep(player, lootBox);
    own.opened = { [guid]: lootBox };
    return { lootBox };
  },
  collectSet(player, { setId }) {
    const own = collectionOf(player);
    const set = setId - 1;
    const rewards = prizeOf(player, set);
    if (own.paid.includes(set)) return { rewards };
    if (!isFull(own, set)) refuse(409, `Set ${setId} is not full.`);
    own.paid.push(set);
    return { rewards: grant(player, rewards) };
  },
});
