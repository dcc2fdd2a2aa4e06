import { container, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { coinShower } from '../../framework/look/particles.ts';
import { rays } from '../../framework/look/parts.ts';
import { stage } from '../../framework/look/popups.ts';
import { flyingIcon } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { amount, greatMoment, heaps, mainButton } from '../../machine/look/popups.ts';
import { winScene } from './basket.ts';
import { scene } from './icon-replacement.ts';

export const look: Look = (theme) => ({
  scenes: {
    [flyIconScene]: flyingIcon(`${theme}/ball`),
    [scene]: container(
      {
        states: {
          throw: [
            sound('spin'),
            on(
              'ball',
              to({ alpha: 1 }),
              par(
                to({ x: [-320, 0] }, 420, 'linear'),
                [to({ y: [260, -110] }, 260, 'out'), to({ y: 0 }, 160, 'in')],
                to({ scale: [1.7, 0.9] }, 420),
                to({ angle: [0, 540] }, 420, 'linear'),
              ),
            ),
          ],
          hit: [sound('reel-stop-3'), par(on('ball', par(to({ y: -60, alpha: 0 }, 240, 'out'))), flare(420), burst(110))],
        },
      },
      flash('#ffc46a'),
      sparks,
      sprite(`${theme}/ball`, { id: 'ball', size: [120, 120], alpha: 0 }),
    ),
    [winScene]: greatMoment(
      stage('red'),
      coinShower(26),
      heaps(),
      rays(900, '#ffe9a0', { y: -170, alpha: 0.5 }),
      sprite(`${theme}/ball`, {
        y: -190,
        size: [190, 190],
        states: { dunk: [to({ y: [-270, 0] }, 420, 'in'), to({ scale: [1.2, 1] }, 300, 'spring'), wait(100)] },
        state: 'dunk',
      }),
      text('machine_basket_full', 'shout', { y: -26, size: [760, 150], fontSize: 110 }),
      amount({ y: 126, size: [680, 120], fit: 0.92 }, 92),
      mainButton('btn_backToGame', { at: 'middle', y: 262 }),
    ),
  },
});
