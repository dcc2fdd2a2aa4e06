import { own, type Spin } from '../../machine/answer.ts';
import { lockPanel, unlockPanel } from '../../machine/kit/bus.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, text } from '../../machine/screen.ts';
import { maybe, num } from '../../runtime/record.ts';
import { wait } from '../../runtime/steps.ts';

const info = own('appliedMultiplierInfo', maybe({ applied: num }));
const isApplied = (spin: Spin): boolean => (info(spin)?.applied ?? 0) > 0;

/** While the lines of a free spin are shown, the fire tells by how much they count. Nobody can go on before. */
export const revealedMultiplier = feature({
  when: isApplied,
  play: {
    afterReelsStop: () => lockPanel('multiplier'),
    duringWinLines: ({ multiplier, freeSpins }) => [
      text('multiplier_txt', `x${multiplier?.multiplier ?? 1}`),
      play('multiplier_animation', 'static'),
      set('multiplier_anim', `fire_${freeSpins.mode}_anim`),
      play('multiplier_animation', 'open_anim'),
      wait(300),
      unlockPanel('multiplier'),
    ],
    afterWinLines: () => set('multiplier_animation', 'default'),
  },
});
