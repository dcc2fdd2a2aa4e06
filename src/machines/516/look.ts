import { container, forever, full, on, par, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { total } from '../../machine/look/popups.ts';
import { display, rose } from './compass-rose.ts';
import { freeSpinsWinBonusWheelPopupPath } from './machine.ts';

const gold = '#ffe08a';

export const look: Look = (theme) => ({
  around: {
    reels: [
      container(
        {
          id: 'fortuneNeedle',
          size: [380, 380],
          hidden: true,
          states: {
            swing: [
              to({ visible: true }),
              sound('scatter-2'),
              par(
                to({ alpha: [0, 1], scale: [0.5, 1] }, 200, 'spring'),
                on('needle', to({ angle: [-70, 400] }, 620), to({ angle: 330 }, 240), to({ angle: 360 }, 200)),
              ),
              par(sound('win-2'), flare(500), burst(220)),
              to({ alpha: 0, scale: 1.4 }, 200, 'in'),
              to({ visible: false }),
            ],
          },
        },
        halo(560, '#0c1c48', { alpha: 0.85 }),
        flash(gold),
        sprite(`${theme}/dial`, { size: full }),
        sprite(`${theme}/needle`, { id: 'needle', size: full }),
        sparks,
      ),
      container(
        {
          id: rose,
          at: 'bottom',
          x: 222,
          y: 68,
          size: [88, 88],
          hidden: true,
          upright: { y: 50, size: [72, 72] },
          states: {
            default: to({ visible: false }),
            static: to({ visible: true }),
            turn: [
              to({ visible: true }),
              sound('reel-stop-3'),
              par(to({ scale: [0, 1] }, 300, 'spring'), on('dial', to({ angle: [0, 720] }, 900))),
              par(sound('win-3'), flare(500), burst(110)),
            ],
          },
        },
        halo(180, gold),
        flash(gold),
        sprite(`${theme}/dial`, { id: 'dial', size: full }),
        text('', 'shout', {
          id: display,
          size: full,
          fontSize: 46,
          states: { show: [to({ scale: [2, 1] }, 340, 'spring'), wait(300)] },
        }),
        sparks,
      ),
    ],
  },
  scenes: {
    [freeSpinsWinBonusWheelPopupPath]: total(
      theme,
      'machine_well_done',
      'wheel',
      container(
        { at: 'top', y: -150, size: [190, 190] },
        rays(420, gold),
        sprite(`${theme}/dial`, { size: full, states: { turn: forever(to({ angle: [0, 360] }, 14_000, 'linear')) }, state: 'turn' }),
        sprite(`${theme}/needle`, {
          size: full,
          states: { quiver: forever(repeat(3, to({ angle: 5 }, 120), to({ angle: -5 }, 140)), wait(900)) },
          state: 'quiver',
        }),
      ),
    ),
  },
});
