import { container, full, on, par, sound, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flyingIcon } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { scene } from '../../machine/kit/full-stack-nudging.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, spinsPlaque, small } from '../../machine/look/parts.ts';

const bees = [0, 1, 2, 3, 4, 5];

export const look: Look = (theme) => ({
  around: {
    left: container(
      {
        id: 'hive',
        size: [150, 150],
        narrow: small,
        states: {
          fed: [sound('coin', 0.7), to({ scaleX: 1.12, scaleY: 0.9 }, 90), to({ scale: 1 }, 220, 'spring')],
          burst: [
            sound('anticipation', 0.7),
            [1, 2, 3, 4].map((n) => [to({ angle: 4 * n }, 60), to({ angle: -4 * n }, 60)]),
            sound('win-3'),
            par(to({ angle: 0, scale: [1.5, 1] }, 500, 'spring'), flare(800), burst(190)),
          ],
        },
      },
      halo(210, '#fff08a', { alpha: 0.7 }),
      sprite(`${theme}/hive`, { size: full }),
      flash('#fff08a'),
      sparks,
    ),
    reels: spinsPlaque,
  },
  scenes: {
    [flyIconScene]: flyingIcon(`${theme}/pollen`),
    /** A bee gnaws through the lid of a closed cell. */
    'slot/popups/MisteryIcon/scene.object': container(
      {
        states: {
          closed: to({ visible: true }),
          open: [
            par(on('gnawer', to({ alpha: 1, x: 120, y: -90 }), to({ x: 20, y: 0 }, 260)), [
              wait(220),
              on('lid', to({ angle: -8 }, 70), to({ angle: 8 }, 90), to({ angle: -5 }, 80), to({ angle: 0 }, 60)),
            ]),
            sound('scatter-1', 0.7),
            par(
              burst(120),
              flare(420),
              on('lid', to({ scale: 1.3, alpha: 0 }, 260)),
              on('gnawer', to({ x: -160, y: -120, alpha: 0 }, 360, 'in')),
            ),
          ],
        },
      },
      container(likeSymbol, sprite(`symbols/${theme}-closed-cell`, { id: 'lid' })),
      flash('#ffe46a'),
      sparks,
      sprite(`${theme}/bee`, { id: 'gnawer', size: [72, 72], alpha: 0 }),
    ),
    /** They come from all sides, circle over the reel and are gone. */
    [scene]: container(
      {
        states: {
          show: [
            sound('scatter-3'),
            par(
              flare(700),
              ...bees.map((i) => [
                wait(40 * i),
                on(
                  `bee_${i}`,
                  to({ alpha: 1, x: (i % 2 ? 1 : -1) * 260, y: 70 * (i - 2.5) }),
                  to({ x: (i % 2 ? -1 : 1) * 46, y: 50 * (i - 2.5), angle: 20 }, 320),
                  to({ x: (i % 2 ? 1 : -1) * 46, y: 64 * (2.5 - i), angle: -20 }, 320),
                  to({ x: (i % 2 ? -1 : 1) * 300, alpha: 0 }, 300, 'in'),
                ),
              ]),
            ),
          ],
        },
      },
      glowingFrame('#ffe46a'),
      flash('#ffe46a'),
      bees.map((i) => sprite(`${theme}/bee`, { id: `bee_${i}`, size: [72, 72], alpha: 0 })),
    ),
  },
});
