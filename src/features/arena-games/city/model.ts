import { defined } from '../../../runtime/defined.ts';
import { num } from '../../../runtime/record.ts';
import { getAdditionalData, type Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { type CityFactory, type CityFactoryType, type CityFuel, type CityLevel, type CityServerState } from './server.ts';

export interface CityState extends CityServerState {
  /** Energy is being filled in somewhere. */
  readonly isPending: boolean;
}

export const factoryOf = ({ factories }: Pick<CityState, 'factories'>, type: CityFactoryType): CityFactory | undefined =>
  factories.find((factory) => factory.type === type);
export const currentLevelData = ({ levels, currentLevel }: CityFactory): CityLevel | undefined =>
  levels.find(({ id }) => id === currentLevel);

export const fuelLevel = ({ levels, currentLevel }: CityFuel, ahead = 0) => levels.find(({ id }) => id === currentLevel + ahead);
/** By how much more energy there is room for after the next rise; 0 after the last one. */
export function nextLevelDiff(fuel: CityFuel): number {
  const [now, next] = [fuelLevel(fuel), fuelLevel(fuel, 1)];
  return now && next ? next.cap - now.cap : 0;
}
export const isMaxLevelReached = ({ levels, currentLevel }: CityFuel): boolean => currentLevel === Math.max(...levels.map(({ id }) => id));

/** The state with a factory's end moved; the same one where there is no such factory. */
export function withFactoryTimes<S extends Pick<CityState, 'factories'>>(
  state: S,
  type: string,
  now: number,
  iterationMs: number,
  productionMs: number,
): S {
  if (!state.factories.some((factory) => factory.type === type)) return state;
  const moved = { currentIterationEndTime: now + iterationMs, productionEndTs: now + productionMs };
  return { ...state, factories: state.factories.map((factory) => (factory.type === type ? { ...factory, ...moved } : factory)) };
}

/** What so many pieces of a level bring together. */
export function buildIterationReward(
  { iterationRewards: [base] }: Pick<CityLevel, 'iterationRewards'>,
  type: CityFactoryType,
  count: number,
): Sku | undefined {
  if (!base) return undefined;
  const { packageId, package: pack, topCard, subSkuId, presentationId, assetId } = base.skuData;
  if (type === 'CARDS' && base.skuId === SkuId.GLIM_CARDS) {
    const { totalCount } = getAdditionalData(base, { totalCount: num }) ?? { totalCount: 0 };
    return skuOf(base.skuId, {
      ...defined({ packageId, package: pack, topCard, subSkuId, presentationId }),
      totalCount: totalCount * count,
    });
  }
  if (type === 'CARDS') return skuOf(base.skuId, { ...defined({ subSkuId, presentationId, assetId }), amount: count });
  const amount = (base.skuData.amount ?? 0) * count;
  return skuOf(base.skuId, { subSkuId: '', amount: amount < 1000 ? Math.round(amount) : amount });
}
/** How many pieces a full fill lasts for. */
export const iterationsOf = ({ iterationEnergyConsumption: each, iterationsTotalEnergyConsumption: all }: CityFactory): number =>
  each > 0 ? Math.floor(all / each) : 0;
/** A full fill may cost a little more than its pieces do, or nothing at all. */
export const canFillAll = ({ iterationsTotalEnergyConsumption }: CityFactory, energy: number): boolean =>
  energy >= iterationsTotalEnergyConsumption;
/** For how many pieces there is energy, up to the last one before a full fill. */
export const affordableSome = (
  { iterationEnergyConsumption: each, iterationsTotalEnergyConsumption: all }: CityFactory,
  energy: number,
): number => (each > 0 ? Math.max(0, Math.min(Math.ceil(all / each) - 1, Math.floor(energy / each))) : 0);

export interface BuildingCard {
  readonly id: string;
  readonly type: CityFactoryType;
  readonly levelModel: CityLevel;
  readonly totalFactoriesCount: number;
  readonly isHighlighted: boolean;
  readonly isLocked: boolean;
  readonly isCrossDistrictDependencyResolved: boolean;
  readonly isBlockedByOwnDistrictBuilding: boolean;
  readonly isPreviousLocked: boolean;
  readonly numberOfBuildingsAhead: number;
}

const isResolved = (state: Pick<CityState, 'factories'>, { dependency }: CityLevel) =>
  !dependency || (factoryOf(state, dependency.type)?.currentLevel ?? 0) >= dependency.level;

/** A card for each building of the city, district by district. */
export function buildingCards(state: Pick<CityState, 'factories'>, highlighted?: CityFactoryType): BuildingCard[] {
  return state.factories.flatMap(({ type, levels, currentLevel }) => {
    const isLockedAt = (level: CityLevel | undefined) =>
      level !== undefined && !level.isActive && (!isResolved(state, level) || level.id > currentLevel + 1);
    return levels.map((levelModel, i) => ({
      id: `${type} ${levelModel.id}`,
      type,
      levelModel,
      totalFactoriesCount: levels.length,
      isHighlighted: type === highlighted && levelModel.id === currentLevel + 1,
      isLocked: isLockedAt(levelModel),
      isCrossDistrictDependencyResolved: isResolved(state, levelModel),
      isBlockedByOwnDistrictBuilding: levelModel.id > currentLevel + 1,
      isPreviousLocked: isLockedAt(levels[i - 1]),
      numberOfBuildingsAhead: Math.max(0, levelModel.id - currentLevel - 1),
    }));
  });
}

type CardContent = 'done' | 'reward' | 'district' | 'buildings' | 'closed';
/** What a card tells; the first that holds. `district`: another one has to grow. `buildings`: so many stand before it. */
export function cardContent(
  card: Omit<BuildingCard, 'id' | 'type' | 'totalFactoriesCount' | 'isHighlighted' | 'numberOfBuildingsAhead'>,
): CardContent {
  if (card.levelModel.isActive) return 'done';
  if (!card.isLocked) return 'reward';
  if (!card.isCrossDistrictDependencyResolved) return 'district';
  if (!card.isBlockedByOwnDistrictBuilding) return 'reward';
  return card.isPreviousLocked ? 'buildings' : 'closed';
}
