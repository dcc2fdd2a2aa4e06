import type { Host } from '../../runtime/host.ts';
import type { Step } from '../../runtime/steps.ts';
import type { BonusGameStartData } from '../api.ts';
import type { Actions } from './actions.ts';

/** Tells the win in the scene's own `end_popup`, until the player goes on. */
export const endPopup = (
  { launchMode }: BonusGameStartData,
  totalWin: number,
  { play, set, count, click, stop }: Actions,
  music = 'sound_bg',
): Step<Host> => [
  set('btn_text', launchMode === 'MFE_BONUS' ? 'collect' : 'continue'),
  stop(music),
  play('end_popup', 'show'),
  count('txt_total_win', 0, totalWin, 900),
  click('btn_backToGame'),
  play('end_popup', 'hide'),
];
