import { own, type Spin } from '../../machine/answer.ts';
import { inMode } from '../../machine/kit/detectors.ts';
import { feature } from '../../machine/machine.ts';
import { popup, set, text } from '../../machine/screen.ts';
import { flag } from '../../runtime/record.ts';
import { short } from '../../runtime/words.ts';

/** Of the free spins that are played while the game craze lasts. */
export const superFreeSpins = 1;
export const [indicator, averageBetText] = ['game_craze_indicator', 'txt_average_bet'] as const;
export const showGameCrazeOnPopupPath = 'slot/popups/gameCraze/on.object';
export const showGameCrazeOffPopupPath = 'slot/popups/gameCraze/off.object';

const told = own('gameCraze', { active: flag });
const isNextSuperFreeSpin = inMode(superFreeSpins);

export const gameCrazeOf = (spin: Spin) => ({
  featureBet: spin.featureBet,
  isGameCrazeActive: told(spin).active,
  isNextSuperFreeSpin: isNextSuperFreeSpin(spin),
});

export const averageBetCaption = (averageBet: number): string => (averageBet ? short(averageBet) : '');

const showAverageBet = (spin: Spin) => {
  const { featureBet, isNextSuperFreeSpin: isSuper } = gameCrazeOf(spin);
  return isSuper && [text(averageBetText, averageBetCaption(featureBet)), set(indicator, 'show')];
};
/** It comes and goes by itself. */
const announce = (scene: string) => popup(scene, {}, []);

/** While the game craze lasts, the player's average bet counts in place of their own. List it before the free spins. */
export const gameCraze = feature({
  play: {
    freeSpinsBegin: (spin) => [
      spin.freeSpins.first && gameCrazeOf(spin).isGameCrazeActive && announce(showGameCrazeOnPopupPath),
      showAverageBet(spin),
    ],
    freeSpinsRestore: showAverageBet,
  },
});

/** List it after them. */
export const gameCrazeEnds = feature({
  play: {
    freeSpinsEnd: (spin) => {
      const wasActive = spin.before !== undefined && gameCrazeOf(spin.before).isGameCrazeActive;
      return [
        wasActive && !gameCrazeOf(spin).isGameCrazeActive && announce(showGameCrazeOffPopupPath),
        text(averageBetText, averageBetCaption(0)),
        set(indicator, 'hide'),
      ];
    },
  },
});
