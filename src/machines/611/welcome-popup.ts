import type { Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play } from '../../machine/screen.ts';
import { race } from '../../runtime/steps.ts';

export const welcome = 'slot/popups/welcome@.object';

/** Neither free spins nor respins, and none of them has just ended. */
export const isRegular = ({ was, next }: Pick<Spin, 'was' | 'next'>): boolean =>
  ![was, next].some((kind) => kind === 'freeSpin' || kind === 'respin');

/** Greets whoever sits down, unless a series waits for them. A touch sends it away. */
export const welcomePopup = feature({
  when: (spin) => spin.was === 'start' && isRegular(spin),
  play: {
    initToIdleTriggered: () => [
      (m) => m.screen.open(welcome),
      race(play(`${welcome}.popup_welcome`, 'show'), (m) => m.screen.touch()),
      (m) => m.screen.close(welcome),
    ],
  },
});
