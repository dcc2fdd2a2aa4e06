import { own, type Spin } from '../../machine/answer.ts';
import { lockPanel, unlockPanel } from '../../machine/kit/bus.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, setText } from '../../machine/screen.ts';
import { maybe, num } from '../../runtime/record.ts';
import { wait } from '../../runtime/steps.ts';

const info = own('appliedMultiplierInfo', maybe({ applied: num }));
const applied = (spin: Spin): number => info(spin)?.applied ?? 0;

/** While the lines of a free spin are shown, the fire tells by how much they count. Nobody can go on before. */
export const revealedMultiplier = feature({
  when: (spin) => applied(spin) > 0,
  play: {
    afterReelsStop: () => lockPanel('multiplier'),
    duringWinLines: (spin) => [
      setText('multiplier_txt', `x${spin.multiplier?.multiplier ?? applied(spin)}`),
      play('multiplier_animation', 'static'),
      set('multiplier_anim', `fire_${spin.freeSpins.mode}_anim`),
      play('multiplier_animation', 'open_anim'),
      wait(300),
      unlockPanel('multiplier'),
    ],
    afterWinLines: () => set('multiplier_animation', 'default'),
  },
});
