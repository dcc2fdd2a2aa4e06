import { byKey, every, flag, int, list, maybe, must, type Of, oneOf, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { arenaGame, TokenAmounts } from '../kit/api.ts';

const Level = { id: must(text), index: int };
export type Level = Readonly<Of<typeof Level>>;

const Item = {
  id: must(text),
  /** Whoever wins the jackpot toy has completed the level. Those of other types don't lie in the case. */
  type: oneOf('OTHER', 'REGULAR', 'REGULAR_TOP_PRIZE', 'JACKPOT'),
  status: oneOf('IN_MACHINE', 'REWARDED'),
  skuUnits: every(Sku),
};
type AnyItem = Readonly<Of<typeof Item>>;
/** A toy that belongs to its level from the beginning. */
export interface ClawItem extends AnyItem {
  readonly type: Exclude<AnyItem['type'], 'OTHER'>;
}

const Machine = {
  ...TokenAmounts,
  /** None once the last one is completed. */
  currentLevel: maybe(Level),
  finalLevel: maybe(Level),
  /** Those on the way there, where the server names them. */
  levels: list(Level),
  /** Toys that the player has taken out of the current level. */
  rewardedItemIds: list(text),
};
export type Machine = Readonly<Of<typeof Machine>>;

const Grab = { ...TokenAmounts, levelId: text, itemId: must(text), rewards: list(Sku), levelCompleted: maybe(flag) };
export type Grab = Readonly<Of<typeof Grab>>;

export const featureGameId = 'SKU_MACHINE';
export const claw = arenaGame({
  id: featureGameId,
  name: 'SkuMachine',
  board: Machine,
  result: Grab,
  rewards: ({ rewards }) => rewards,
});

export const ClawServer = server('stage_data:arena_games_service_path', {
  /** The toys of each level, by its id. Levels that the server doesn't know are left out. */
  getLevelsData: get('sku-machine/levels', { levelIds: list(text) }, byKey(list(Item))),
});
