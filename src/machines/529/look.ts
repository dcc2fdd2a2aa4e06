import { container, full, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { coinShower } from '../../framework/look/particles.ts';
import { halo } from '../../framework/look/parts.ts';
import { stage } from '../../framework/look/popups.ts';
import type { Look } from '../../machine/look/parts.ts';
import { amount, heaps } from '../../machine/look/popups.ts';
import { jackpotTiers } from './icons.ts';

const neon = ['#8aff9a', '#8ac8ff', '#e0a0ff', '#ff8a6a'];

export const look: Look = (theme) => ({
  around: {
    // A rider crosses the reels in the light of the jackpot that somebody has found.
    reels: container(
      {
        id: 'jackpot_anim',
        size: full,
        acceptTouch: false,
        states: Object.fromEntries(
          jackpotTiers.map((_, i) => [
            `jackpot_${i}`,
            [
              sound(`${theme}/throttle`),
              par(
                on(`trail_${i}`, to({ alpha: 1 }), to({ alpha: 0 }, 1500)),
                on('rider', to({ alpha: 1 }), to({ x: [900, -900] }, 1300, 'linear'), to({ alpha: 0 })),
              ),
            ],
          ]),
        ),
      },
      jackpotTiers.map((_, i) =>
        halo(900, neon[i]!, { id: `trail_${i}`, at: 'bottom', y: 60, size: ['120%', 260], alpha: 0, blend: 'add' }),
      ),
      sprite(`${theme}/rider`, { id: 'rider', at: 'bottom', y: 24, size: [230, 230], alpha: 0 }),
    ),
  },
  scenes: Object.fromEntries(
    jackpotTiers.map((tier, i) => [
      `slot/popups/jackpotWin/${tier}.object`,
      container(
        {
          states: {
            show: [
              par(
                to({ alpha: [0, 1] }, 140),
                on('sign', to({ scale: [0.1, 1] }, 520, 'spring')),
                on('amount', to({ scale: [0, 1] }, 620, 'spring')),
              ),
              wait(2000),
            ],
            hide: to({ alpha: 0 }, 200, 'in'),
          },
        },
        stage(i < 2 ? 'blue' : 'red'),
        coinShower(20 + 10 * i),
        heaps(),
        container({
          id: 'jackpot_voiceover',
          size: [0, 0],
          states: { regular_sound: sound('big-win'), double_sound: [sound('big-win'), wait(260), sound('win-3')] },
        }),
        container(
          { id: 'sign', y: -110, size: [620, 330], fit: 0.9 },
          halo(640, neon[i]!),
          sprite(`symbols/${theme}-jackpot-${tier}`, { y: -40, size: [270, 270] }),
          text('machine_jackpot', 'shout', { at: 'bottom', size: [620, 130], fontSize: 108 }),
        ),
        amount({ y: 150, size: [640, 120], fit: 0.92 }, 92),
      ),
    ]),
  ),
});
