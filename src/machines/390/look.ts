import { container, forever, looks, on, par, sound, sprite, text, to, visible, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { emblem } from '../../machine/kit/jackpots.look.ts';
import { burst, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { scene, tiers } from './random-feature.ts';

const names = Object.keys(tiers);

export const look: Look = (theme) => ({
  scenes: {
    /** The bottle swims in, its cork flies off, and the letter unrolls. */
    [scene]: container(
      {
        states: {
          show: [
            sound('popup-open'),
            par(
              to({ alpha: [0, 1] }, 160),
              on('bottle', to({ x: [-500, 0] }, 700), to({ angle: -10 }, 160), to({ angle: 10 }, 200), to({ angle: 0 }, 140)),
            ),
            sound('scatter-2'),
            visible('closed', false),
            visible('opened'),
            par(
              burst(200),
              on('paper', to({ visible: true }), to({ x: [-330, 0], y: [-40, 0], scaleX: [0.2, 1], scaleY: [0.05, 1] }, 620, 'spring')),
            ),
            sound('win-2'),
            wait(1500),
          ],
          hide: par(to({ alpha: 0 }, 240, 'in'), on('paper', to({ scale: 0.6 }, 240, 'in'))),
        },
      },
      rays(1700, '#fff6c0', { alpha: 0.6, turnMs: 14_000 }),
      halo(900, '#8af0ff', { alpha: 0.6 }),
      container(
        { id: 'bottle', x: -230, y: 10, upright: { x: -150, y: 190 } },
        container(
          { states: { bob: forever(to({ y: -12 }, 900, 'linear'), to({ y: 12 }, 900, 'linear')) }, state: 'bob' },
          sprite(`${theme}/bottle`, { id: 'closed', size: [330, 330] }),
          sprite(`${theme}/open-bottle`, { id: 'opened', size: [330, 330], hidden: true }),
          sparks,
        ),
      ),
      container(
        { id: 'paper', x: 130, hidden: true, upright: { x: 70, y: -60 } },
        sprite(`${theme}/letter`, { size: [460, 400] }),
        looks(
          { id: 'letter', y: -44 },
          {
            coins: sprite('ui/coins-3', { size: [190, 148] }),
            ...Object.fromEntries(names.map((tier) => [tier, emblem(tier, names, { scale: 1.25 })])),
          },
        ),
        text('', 'amount', { id: 'txt_reward', y: 86, size: [320, 76], fontSize: 60 }),
      ),
    ),
  },
});
