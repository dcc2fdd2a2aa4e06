import { clock } from '../../../runtime/clock.ts';
import { range, sum } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { asker } from '../../../stand-in/asker.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { isOn, mustHave } from '../../../stand-in/flags.ts';
import { coinsWorthBets, grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import { operators, picture } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { days, minutes } from '../../../stand-in/time.ts';
import { CityChanged, FactoryHurried, GlimCityServer } from './server.ts';
import { buildingImage, buildingsInDistrict, type OwnDistrict, ownDistricts, type Skin, skins, stationImage } from './theme.ts';

/** Points for the buildings of a district, from the first to the last. */
const costs = [10, 20, 35, 55, 80];
const districts: Readonly<Record<OwnDistrict, { dearer: number; energy: number; needs?: { type: OwnDistrict; level: number } }>> = {
  COINS: { dearer: 1, energy: 6 },
  GEMS: { dearer: 1.15, energy: 8, needs: { type: 'COINS', level: 2 } },
  CARDS: { dearer: 1.3, energy: 10, needs: { type: 'GEMS', level: 2 } },
};
const districtOf = (type: string): OwnDistrict => ownDistricts.find((own) => own === type) ?? refuse(404, `There is no district ${type}.`);
const [pieces, pieceMs] = [4, minutes(30)];
/** Each spin hurries all factories by so much. */
const hurryMs = 15_000;
/** The city holds more energy with every few buildings. */
const [caps, buildingsForCap] = [[60, 80, 110, 150, 200, 260], 3];
const dailyEnergy = 30;

interface Factory {
  skins: Skin[];
  since: number;
  /** So many pieces there was energy for, and so many are done. */
  fuelled: number;
  done: number;
  produced: Item[];
}
const newFactory = (): Factory => ({ skins: [], since: 0, fuelled: 0, done: 0, produced: [] });
export const cityOf = keeps('glimCity', () => ({
  energy: 45,
  bonusFrom: 0,
  factories: { COINS: newFactory(), GEMS: newFactory(), CARDS: newFactory() } as Record<OwnDistrict, Factory>,
}));

function pieceOf(player: Player, type: OwnDistrict, level: number): Item {
  if (type === 'COINS') return coinsWorthBets(player, 0.3 * level);
  if (type === 'GEMS') return item(SkuId.GEMS, Math.ceil(level / 2));
  return item(SkuId.GLIM_CARDS, { totalCount: 1, topCard: { count: 1, rareness: Math.min(level, 4) } });
}
/** Items of one kind make one. */
function put(items: Item[], more: Item): Item[] {
  const [before] = items;
  if (!before) return [more];
  const add = (field: 'amount' | 'totalCount') => Number(before.skuData[field] ?? 0) + Number(more.skuData[field] ?? 0);
  return [
    { ...more, skuData: { ...more.skuData, ...(more.skuData.amount ? { amount: add('amount') } : { totalCount: add('totalCount') }) } },
  ];
}
/** What has been made since somebody last looked. */
function factoryNow(player: Player, type: OwnDistrict): Factory {
  const factory = cityOf(player).factories[type];
  const done = Math.min(factory.fuelled, Math.floor((clock.now() - factory.since) / pieceMs));
  for (; factory.done < done; factory.done++) factory.produced = put(factory.produced, pieceOf(player, type, factory.skins.length));
  return factory;
}
const isRunning = ({ done, fuelled }: Pick<Factory, 'done' | 'fuelled'>) => done < fuelled;
const endOfPiece = ({ since, done }: Factory) => since + (done + 1) * pieceMs - clock.now();
const endOfAll = ({ since, fuelled }: Factory) => since + fuelled * pieceMs - clock.now();

const builtIn = (player: Player) => sum(ownDistricts.map((type) => cityOf.peek(player).factories[type].skins.length));
const fuelLevelOf = (player: Player) => Math.min(caps.length, 1 + Math.floor(builtIn(player) / buildingsForCap));
const capOf = (player: Player) => caps[fuelLevelOf(player) - 1]!;
const costOf = (type: OwnDistrict, level: number) => Math.round(costs[level - 1]! * districts[type].dearer);

/**
 * By player, how many houses each of their devices was last told of in each district. With one that was built elsewhere since, a tap
 * there means that same house. It is true while they play, so nobody saves it.
 */
const housesTold = new Map<number, Map<string, number>>();
const housesIn = (player: Player, type: OwnDistrict) => cityOf.peek(player).factories[type].skins.length;
function noteHousesTold(player: Player): void {
  const { session } = asker();
  if (session === undefined) return;
  const told = housesTold.get(player.id) ?? new Map<string, number>();
  for (const type of ownDistricts) told.set(`${session} ${type}`, housesIn(player, type));
  housesTold.set(player.id, told);
}
function isBuiltElsewhere(player: Player, type: OwnDistrict): boolean {
  const told = housesTold.get(player.id)?.get(`${asker().session} ${type}`);
  return told !== undefined && told < housesIn(player, type);
}

function stateOf(player: Player) {
  noteHousesTold(player);
  const { energy, bonusFrom } = cityOf(player);
  const level = fuelLevelOf(player);
  const [cap, capBefore] = [caps[level - 1]!, caps[level - 2]];
  return {
    energyValue: energy,
    dailyBonusFrom: Math.max(0, bonusFrom - clock.now()),
    buildingsAssetKey: 'glim_city_buildings',
    arenaAssetKey: 'glim_city_arena',
    fuel: {
      currentLevel: level,
      levels: caps.map((cap, i) => ({ id: i + 1, cap })),
      lastUpdateSource: 'STATE',
      capDelta: capBefore ? cap - capBefore : 0,
    },
    factories: ownDistricts.map((type) => {
      const factory = factoryNow(player, type);
      const { needs, energy: each } = districts[type];
      return {
        type,
        currentLevel: factory.skins.length,
        producedRewards: factory.produced,
        iterationEnergyConsumption: each,
        iterationsTotalEnergyConsumption: pieces * each,
        ...(isRunning(factory) && { currentIterationEndTime: endOfPiece(factory), productionEndTs: endOfAll(factory) }),
        levels: range(buildingsInDistrict).map((i) => ({
          id: i + 1,
          type,
          skin: factory.skins[i] ?? '',
          isActive: i < factory.skins.length,
          cost: costOf(type, i + 1),
          iterationRewards: [pieceOf(player, type, i + 1)],
          ...(i === 0 && needs && { dependency: needs }),
        })),
      };
    }),
  };
}
function tellCity(player: Player): void {
  tell(player, CityChanged, stateOf(player), { confirm: false });
  housesTold.delete(player.id); // now all devices know
}

function spend(player: Player, points: number): void {
  const city = cityOf(player);
  if (city.energy < points) refuse(402, `${city.energy} points of energy are not enough for ${points}.`);
  city.energy -= points;
}

hears(Spun, (player, { kind, bet }) => {
  if (kind !== 'spin' || !isOn(player, 'GlimCity')) return;
  const { energy, factories } = cityOf.peek(player);
  const bringsEnergy = bet >= usualBet(player) / 2 && energy < capOf(player);
  if (!bringsEnergy && !ownDistricts.some((type) => isRunning(factories[type]))) return;
  for (const type of ownDistricts) {
    const factory = factoryNow(player, type);
    if (!isRunning(factory)) continue;
    factory.since -= hurryMs;
    factoryNow(player, type);
    const times = { type, iterationTime: endOfPiece(factory), productionTime: endOfAll(factory) };
    if (isRunning(factory)) tell(player, FactoryHurried, times, { confirm: false });
  }
  if (!bringsEnergy) return;
  cityOf(player).energy++;
  tellCity(player);
});
grants(SkuId.CITY_ENERGY_POINTS_PREMIUM, (player, { amount = 0 }) => {
  cityOf(player).energy += amount;
  if (isOn(player, 'GlimCity')) tellCity(player);
});
const energy = (amount: number) => [item(SkuId.CITY_ENERGY_POINTS_PREMIUM, amount)];
sells(
  'GLIM_CITY_ENERGY_POINTS',
  [
    { cost: 20, currency: 'GEMS', items: energy(40) },
    { cost: 1.99, items: energy(150) },
    { cost: 4.99, items: energy(450) },
  ],
  { fields: { dynamicAssetId: 'glim_city_energy' } },
);

export const glimCityStandIn = standIn(GlimCityServer, {
  getInfo: (player) => ({ state: isOn(player, 'GlimCity') ? stateOf(player) : undefined }),
  upgradeFactory(player, { type: wanted, skin }) {
    mustHave(player, 'GlimCity');
    const type = districtOf(wanted);
    const { needs } = districts[type];
    const factory = factoryNow(player, type);
    const level = factory.skins.length + 1;
    if (isBuiltElsewhere(player, type)) refuse(409, `House ${level - 1} of ${type} is lit on another device.`);
    if (level > buildingsInDistrict) refuse(409, `${type} is built.`);
    if (needs && cityOf(player).factories[needs.type].skins.length < needs.level) refuse(409, `${needs.type} is not large enough.`);
    spend(player, costOf(type, level));
    factory.skins.push(skins.find((one) => one === skin) ?? skins[0]);
    return { state: stateOf(player) };
  },
  fillFactoryWithEnergy(player, { type: wanted, totalCost }) {
    mustHave(player, 'GlimCity');
    const type = districtOf(wanted);
    const factory = factoryNow(player, type);
    const count = Math.min(pieces, Math.floor(totalCost / districts[type].energy));
    if (factory.skins.length === 0 || isRunning(factory) || count < 1) refuse(409, `${type} takes no energy now.`);
    spend(player, count * districts[type].energy);
    Object.assign(factory, { since: clock.now(), fuelled: count, done: 0 });
    return { state: stateOf(player) };
  },
  collectRewards(player, { types }) {
    const collectRewards = types.flatMap((type) => {
      const factory = factoryNow(player, districtOf(type));
      const { produced } = factory;
      factory.produced = [];
      return grant(player, produced);
    });
    return { collectRewards, state: stateOf(player) };
  },
  collectEnergyBonus(player) {
    mustHave(player, 'GlimCity');
    const city = cityOf(player);
    if (clock.now() < city.bonusFrom) refuse(409, "Today's energy is collected.");
    city.bonusFrom = clock.now() + days(1);
    city.energy += dailyEnergy;
    return { amount: dailyEnergy, state: stateOf(player) };
  },
});

operators({
  assets: {
    glim_city_buildings: ownDistricts.flatMap((type) => [
      picture(stationImage(type), `GlimCity/${type.toLowerCase()}-station`),
      ...range(buildingsInDistrict).flatMap((i) =>
        skins.map((skin) => picture(buildingImage(type, i + 1, skin), `GlimCity/${buildingImage(type, i + 1, skin)}`)),
      ),
    ]),
    glim_city_arena: ownDistricts.map((type) => picture(type.toLowerCase(), `GlimCity/${type.toLowerCase()}-ground`)),
    glim_city_energy: [1, 2, 3].map((i) => picture(`points_item_${i}`, `GlimCity/points-${i}`)),
  },
});
