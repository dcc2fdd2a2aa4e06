import { container, forever, full, on, par, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { scene as nudgingAnim } from '../../machine/kit/full-stack-nudging.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, small } from '../../machine/look/parts.ts';
import { addedScene, messenger } from './turret.ts';

const fire = '#ff9a2a';

export const look: Look = (theme) => ({
  around: {
    left: container(
      {
        id: messenger,
        size: [168, 150],
        narrow: small,
        states: {
          show: [
            on('guard', to({ y: [70, 0], alpha: [0, 1] }, 380, 'spring')),
            on('guard', forever(to({ angle: 4 }, 900), to({ angle: -4 }, 900))),
          ],
          showEnd: [
            sound(`${theme}/horn`),
            on('guard', repeat(2, to({ scale: 1.14 }, 140), to({ scale: 1 }, 160))),
            wait(500),
            on('guard', to({ y: 70, alpha: 0 }, 320, 'in')),
          ],
        },
      },
      container(
        { id: 'guard', alpha: 0, y: -22 },
        halo(150, '#ffe0a0'),
        sprite(`${theme}/guard`, { y: -28, size: [110, 110], narrow: { y: -12, size: [72, 72] } }), // the face above the battlements
      ),
      sprite(`${theme}/turret`, { at: 'bottom', size: [168, 92], narrow: { size: [104, 58] } }),
    ),
  },
  scenes: {
    [addedScene]: container(
      {},
      container(
        {
          id: 'wildAdded',
          hidden: true,
          states: {
            default: to({ visible: false }),
            show: [
              to({ visible: true }),
              sound(`${theme}/roar`),
              par(
                on('dragon', to({ x: [620, 150], alpha: [0, 1] }, 360, 'out')),
                on('breath', [wait(260), par(to({ alpha: [0, 1], scaleX: [0.1, 1] }, 300), to({ x: [120, -130] }, 300))]),
              ),
              par(flare(420), burst(260), on('words', to({ scale: [0.3, 1], alpha: [0, 1] }, 320, 'spring'))),
              wait(420),
              to({ alpha: 0 }, 220, 'in'),
              to({ visible: false, alpha: 1 }),
            ],
          },
        },
        halo(1100, '#200a08', { size: ['130%', '130%'], alpha: 0.75 }),
        sprite('fx/halo', { id: 'breath', size: [720, 240], tint: fire, alpha: 0, blend: 'add' }),
        flash(fire),
        sprite(`${theme}/dragon`, { id: 'dragon', size: [330, 330], alpha: 0 }),
        text('machine_wilds_added', 'shout', { id: 'words', y: 130, size: ['80%', 110], fontSize: 92, alpha: 0 }),
        sparks,
      ),
    ),
    [nudgingAnim]: container(
      {
        states: {
          show: [
            sound('win-2'),
            par(on('fire', repeat(3, to({ alpha: 0.95, scaleY: 1.06 }, 110), to({ alpha: 0.4, scaleY: 1 }, 120))), flare(640), burst(200)),
            on('fire', to({ alpha: 0 }, 160)),
          ],
        },
      },
      sprite('fx/halo', { id: 'fire', size: ['170%', '130%'], tint: fire, alpha: 0, blend: 'add' }),
      sprite('ui/reel-light', { size: full, margin: -4, tint: fire }),
      flash(fire),
      sparks,
    ),
  },
});
