import { flag, int, or } from '../../runtime/record.ts';
import { config, saved } from '../../runtime/settings.ts';

export const PiggyConfig = config({
  piggyNextIconStartTimeMs: or(int, 6000),
  piggyIconNextRibonStartTimeMs: or(int, 3000),
  autoCloseMaxOutTooltipTimeMs: or(int, 5000),
});

export const PiggyNotes = saved({ HasSeenPiggyTutorial: flag });

/** Dynamic assets: the tutorial's pictures, and the `background` of a full piggy's popup. */
export const mainAssetId = 'piggy_bank_v2';
export const getAssetId = ({ type }: { readonly type: string }): string => `${mainAssetId}_${type}`;

/** So many pages the tutorial has at most. */
export const maximumSupportedDotsCount = 8;
