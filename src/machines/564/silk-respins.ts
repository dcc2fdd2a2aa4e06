import { feature } from '../../machine/machine.ts';
import { play, set } from '../../machine/screen.ts';
import { lines } from '../../machine/steps/win-lines.ts';

export const needed = 2;
export const count = 3;
export const respinPopup = 'respinPopup';

/** Wilds on two reels or more stay for three respins. The genie says so, and is gone before the reels turn. */
export const silkRespins = feature({
  play: { respinsBegin: () => [lines.clear, play(respinPopup, 'show'), play(respinPopup, 'static'), set(respinPopup, 'hide')] },
});
