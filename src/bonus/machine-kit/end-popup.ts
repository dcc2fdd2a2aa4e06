import type { Host } from '../../runtime/host.ts';
import { par, type Step } from '../../runtime/steps.ts';
import { type BonusFreeSpinsRewardData, type BonusGameStartData, freeSpinsReward, RunningGame } from '../api.ts';
import { rememberWin } from '../server.ts';
import type { Actions } from './actions.ts';

/** The same popup for free spins, with which the machine goes on. `meanwhile` is played when the player has read it. */
export const freeSpinsPopup = (won: string | number, { play, set, text, click, stop }: Actions, meanwhile?: Step<Host>): Step<Host> => [
  text('txt_total_win', won),
  set('btn_text', 'continue'),
  stop('sound_bg'),
  play('end_popup', 'show'),
  click('btn_backToGame'),
  meanwhile,
  play('end_popup', 'hide'),
];

/** Hands them to the machine. Not every service tells them again. */
export const giveFreeSpins = (
  bonusGameData: BonusGameStartData,
  won: Pick<BonusFreeSpinsRewardData, 'freeSpins'> & Partial<BonusFreeSpinsRewardData>,
  { event }: Actions,
): Step<Host> => event(RunningGame.freeSpinsGiven, freeSpinsReward({ bonusGameData, ...won }));

/** Tells the win in the scene's own `end_popup`, until the player goes on. */
export const endPopup = (
  { launchMode, guid }: BonusGameStartData,
  totalWin: number,
  { play, set, count, click, stop }: Actions,
  music = 'sound_bg',
): Step<Host> => [
  (host) => rememberWin(host, guid, totalWin),
  set('btn_text', launchMode === 'MFE_BONUS' && totalWin > 0 ? 'collect' : 'continue'),
  stop(music),
  play('end_popup', totalWin > 0 ? 'show' : 'nothing'),
  par(totalWin > 0 && count('txt_total_win', 0, totalWin, 900), click('btn_backToGame')), // nobody has to wait for the last coin
  play('end_popup', 'hide'),
];
