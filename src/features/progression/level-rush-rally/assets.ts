import type { LevelRushRallyChallenge, Runs } from './server.ts';

/** The operators' pictures for the podiums of a run, and for its other screens. */
export const milestoneAssetKey = (configId: number): string => `level_rush_rally_${configId}`;
export const milestoneIconAssetName = (index: number): string => `milestone_icon_${index}`;
export const faceliftAssetKey = (configId: number): string => `lrr_facelift_${configId}`;
export const timesUpAssetName = 'tooltip_image_TIMES_UP';

export type TargetScreen = 'DEFAULT' | 'CHALLENGE_SUCCEED' | 'CHALLENGE_FAILED';

/** The run that a screen is about: the last one where it has ended, else the one in play. */
export const challengeOn = (screen: TargetScreen, { current, completed }: Runs): LevelRushRallyChallenge | undefined =>
  screen === 'DEFAULT' ? current : completed;
