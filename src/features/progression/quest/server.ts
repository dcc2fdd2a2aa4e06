import { flag, int, list, maybe, must } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { difficultyField, QuestState } from './model.ts';

/** Below its level a player has none. */
const Answer = { quest: maybe(QuestState) };
/** Whatever is done already changes nothing more, so a lost answer may be asked for again. */
const manner = { isRepeatable: true };

export const QuestServer = server('stage_data:quest_service_path', {
  getState: get('quest/state', {}, Answer),
  startNextIteration: post('quest/next-iteration', { iteration: must(int) }, Answer, manner),
  activateAntebet: post('quest/antebet', { isFeatureEnabled: flag }, Answer, manner),
  activateIsland: post('quest/island', { islandIndex: int, difficulty: difficultyField }, Answer, manner),
  getRewardsByDifficulty: get(
    'quest/rewards-by-difficulty',
    { islandIndex: int },
    { difficulties: list({ difficulty: difficultyField, skus: list(Sku) }) },
  ),
  collectMachineReward: post('quest/machine-reward', { iteration: int, islandIndex: int, machineIndex: int }, Answer, manner),
  collectIslandReward: post('quest/island-reward', { iteration: int, islandIndex: int }, Answer, manner),
});

const place = { iteration: maybe(int), islandIndex: int, machineIndex: int, missionIndex: int };
export const MissionProgressed = message('quest.missionProgress', { ...place, currentAmount: int, currentSpins: int });
export const MissionCompleted = message('quest.missionCompleted', place);
/** With `isFeatureOffer` it tells of an offer, and not of the player's own booster. */
export const BoosterChanged = message('quest.booster', { isFeatureOffer: flag });
