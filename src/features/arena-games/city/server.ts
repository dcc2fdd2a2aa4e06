import { endsIn, flag, int, list, maybe, must, num, type Of, record, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** A district, by what its factory makes, such as `COINS` or `CARDS`. */
export type CityFactoryType = string;
const type = must(text);

const Level = {
  /** From 1 on within the district. */
  id: must(int),
  type,
  skin: text,
  isActive: flag,
  /** Points of energy that it takes to build; 0 where the server doesn't tell. */
  cost: num,
  iterationRewards: list(Sku),
  /** What another district must have built before. */
  dependency: maybe({ type, level: int }),
};
export type CityLevel = Readonly<Of<typeof Level>>;

const Factory = record(
  {
    type,
    /** The end of the piece that it works on. */
    currentIterationEndTime: maybe(endsIn),
    currentLevel: int,
    levels: list(Level),
    producedRewards: list(Sku),
    /** When its energy is used up; nothing while it stands still. */
    productionEndTs: maybe(endsIn),
    iterationEnergyConsumption: num,
    iterationsTotalEnergyConsumption: num,
  },
  [({ levels }) => levels.length > 0, 'a district with buildings'],
);
export type CityFactory = Readonly<Of<typeof Factory>>;

const Fuel = { currentLevel: int, levels: list({ id: int, cap: num }), lastUpdateSource: text, capDelta: num };
export type CityFuel = Readonly<Of<typeof Fuel>>;

const State = {
  factories: list(Factory),
  energyValue: num,
  /** Grows with the city, and with it the energy that spins can fill in. */
  fuel: Fuel,
  /** When the next day's energy can be had; without it, a day after the last one. */
  dailyBonusFrom: maybe(endsIn),
  buildingsAssetKey: text,
  arenaAssetKey: text,
};
export type CityServerState = Readonly<Of<typeof State>>;

/** The city after it; asked for where an answer has none. */
const Answer = { state: maybe(State) };
export const GlimCityServer = server('stage_data:glim_city_service_path', {
  getInfo: get('glim-city/state', {}, { state: maybe(State) }),
  upgradeFactory: post('glim-city/upgrade', { type, skin: text }, Answer, { hasGuid: true }),
  fillFactoryWithEnergy: post('glim-city/fill', { type, totalCost: num, cost: num }, Answer, { hasGuid: true }),
  collectRewards: post('glim-city/collect', { types: list(type) }, { ...Answer, collectRewards: list(Sku) }, { hasGuid: true }),
  collectEnergyBonus: post('glim-city/daily-energy', {}, { ...Answer, amount: num }, { hasGuid: true }),
});

/** Spins have brought energy. */
export const CityChanged = message('glimCity.state', State, 'UNHEARD');
/** Spins hurry a factory: so many milliseconds are left of its piece, and of all that it works on. */
export const FactoryHurried = message('glimCity.factoryTimes', { type: text, iterationTime: num, productionTime: num }, 'UNHEARD');
