import { hasFlag } from '../../../framework/feature.ts';
import type { Host } from '../../../runtime/host.ts';
import { flag, int, or } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';

export const LevelMapSettings = saved({
  IsLevelMapOnBoardingTutorialShown: flag,
  LastSeenTargetLevelOnLevelMapTooltip: int,
  /** Where the player's picture stood when they last looked at the map. */
  LevelMapPreviousShownLevel: or(int, 1),
});

export const hasSkipTutorialButton = (host: Host): boolean => hasFlag(host, 'ftueUxImprovements');
