import type { Spin } from '../../machine/answer.ts';
import { celebration } from '../../machine/kit/celebration.ts';
import { jackpotsOf, jackpotsWon, jackpotWon } from '../../machine/kit/jackpots.ts';
import { feature } from '../../machine/machine.ts';
import { popup } from '../../machine/screen.ts';
import { lines } from '../../machine/steps/win-lines.ts';
import { buildReward, clearFrames } from './frames.ts';

export const startScene = 'slot/coinGrab/popups/start@.object';
export const endScene = 'slot/coinGrab/popups/win@.object';

/** The way through the respins. What the ovens hold is paid at their end. */
export const baking = feature({
  play: {
    respinsBegin: (spin: Spin) => [lines.clear, clearFrames, popup(startScene, { txt_respins: spin.respins.left }, 'btn_start')],
    respinsEnd: (spin, { machine }) => [
      buildReward(spin),
      jackpotsWon(spin, jackpotsOf(machine)).map(({ tier, win }) => jackpotWon(tier, win)),
      celebration(endScene, spin.win),
      clearFrames,
    ],
  },
});
