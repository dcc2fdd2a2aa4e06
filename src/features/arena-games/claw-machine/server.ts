import { flag, int, list, must, type Of, oneOf, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { arenaGame, TokenAmounts } from '../kit/api.ts';

const Level = { id: must(text), index: int };
export type Level = Readonly<Of<typeof Level>>;

const Item = {
  id: must(text),
  /** Whoever wins the jackpot toy has completed the level. */
  type: oneOf('REGULAR', 'REGULAR_TOP_PRIZE', 'JACKPOT'),
  status: oneOf('IN_MACHINE', 'REWARDED'),
  skuUnits: list(Sku),
  /** Which toy it looks like. */
  toy: text,
};
export type ClawItem = Readonly<Of<typeof Item>>;

const Machine = {
  ...TokenAmounts,
  /** None once the last one is completed. */
  levels: list(Level),
  currentLevelId: text,
  finalLevelId: text,
  /** Toys that the player has taken out of the current level. */
  rewardedItemIds: list(text),
};
export type Machine = Readonly<Of<typeof Machine>>;

const Grab = { ...TokenAmounts, levelId: text, itemId: must(text), rewards: list(Sku), levelCompleted: flag, machineCompleted: flag };
export type Grab = Readonly<Of<typeof Grab>>;

export const featureGameId = 'SKU_MACHINE';
export const claw = arenaGame({
  id: featureGameId,
  name: 'SkuMachine',
  board: Machine,
  result: Grab,
  rewards: ({ rewards }) => rewards,
  after: (machine, { itemId, levelCompleted }) =>
    levelCompleted ? undefined : { ...machine, rewardedItemIds: [...new Set([...machine.rewardedItemIds, itemId])] },
});

export const ClawServer = server('stage_data:arena_games_service_path', {
  /** Levels that the server doesn't know are left out. */
  getLevelsData: get('sku-machine/levels', { levelIds: list(text) }, { levels: list({ id: must(text), items: list(Item) }) }),
});
