import { own, type Sent, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play } from '../../machine/screen.ts';
import { money } from '../../machine/steps/money.ts';
import { maybe } from '../../runtime/record.ts';

export const dust = 14;
export const dustScene = 'slot/popups/MisteryIcon/scene.object';

const replaced = own('iconsReplacement', { mysteryReveal: maybe((raw: unknown) => raw as Sent) });

/** Not when the machine is opened again: what that answer has won has been seen. */
export const isRevealed = (spin: Spin): boolean => spin.was !== 'start' && replaced(spin).mysteryReveal !== undefined;

/** The ground shakes as the dust settles. What it has won is counted only when all animals have been seen. */
export const herd = feature({
  when: isRevealed,
  play: {
    beforeReelsStop: () => play('herd', 'run'),
    afterWinLines: () => money.catchUp,
  },
});
