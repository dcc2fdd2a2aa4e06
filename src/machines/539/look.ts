import { container, forever, full, holder, par, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { glowingFrame } from '../../machine/look/light.ts';
import { type Look, small, whileWaiting, withAnticipatorLayers } from '../../machine/look/parts.ts';
import { cupHolder, cupScene, tumblingScene } from './machine.ts';

const violet = '#d8a0ff';

export const look: Look = (theme) => ({
  around: {
    inside: withAnticipatorLayers,
    left: holder(cupHolder, { size: [150, 150], narrow: small }),
  },
  scenes: {
    [tumblingScene]: container(
      {},
      container(
        { id: 'highLight_anticipator_0', size: full, alpha: 0, states: whileWaiting },
        glowingFrame(violet),
        [0, 1, 2].map((i) =>
          sprite(`${theme}/die`, {
            at: 'top',
            x: (i - 1) * 34,
            alpha: 0.85,
            size: [58, 58],
            states: { tumble: [wait(i * 230), forever(par(to({ y: [-40, 400] }, 690, 'linear'), to({ angle: [0, 360] }, 690, 'linear')))] },
            state: 'tumble',
          }),
        ),
      ),
    ),
    [cupScene]: container(
      { size: full },
      halo(170, violet),
      sprite(`${theme}/cup`, {
        size: full,
        states: {
          shake: forever(
            to({ angle: 13, y: -6 }, 120),
            to({ angle: -13, y: 0 }, 130),
            to({ angle: 8, y: -4 }, 110),
            to({ angle: 0, y: 0 }, 120),
            wait(700),
          ),
        },
        state: 'shake',
      }),
    ),
  },
});
