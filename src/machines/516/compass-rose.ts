import { own, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, setText } from '../../machine/screen.ts';
import { int } from '../../runtime/record.ts';

/** The two kinds of free spins. */
export const [ofScatters, ofWheel] = [0, 1] as const;
export const rose = 'multiplayer';
export const display = 'multiplayer_display';
/** How many times the lines of the series pay, where the server lets them. */
const multiplierIn = own('winFreeSpinsMultiplier', int);
const write = (spin: Spin) => setText(display, multiplierIn(spin) > 1 ? `×${multiplierIn(spin)}` : '');

/** It turns, and only when it has come to rest the number is there. */
export const compassRose = feature({
  play: {
    freeSpinsBegin: (spin) => spin.freeSpins.first && [setText(display, ''), play(rose, 'turn'), write(spin), play(display, 'show')],
    freeSpinsRestore: (spin) => [set(rose, 'static'), write(spin)],
    freeSpinsEnd: () => set(rose, 'default'),
  },
});
