import { container, full, par, on, scene, sound, sprite, text, to } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { cover, floating, withIcon } from '../../../framework/look/parts.ts';
import { beams, glow, moment } from '../../look/moment.ts';
import { wheel } from '../../look/parts.ts';
import { side, spinButton, wheelScene } from './look.ts';

const assets = 'BonusRecord';

export default scene(
  `${assets}/scene@.object`,
  wheelScene(
    { assets, opens: ['wheelMain', 'side'], end: { tint: '#ff7a9a' } },
    sprite(`${assets}/burger`, { at: 'bottom left', x: 16, y: -6, size: [146, 146], ...floating(6, 3000), upright: { y: -30 } }),
    sprite(`${assets}/shake`, {
      at: 'bottom right',
      x: -10,
      y: -10,
      size: [170, 170],
      ...floating(8, 2600),
      narrow: { gone: true }, // the record needs its room
      upright: { y: -30 },
    }),
    wheel(assets, {
      sectors: 8,
      radius: 178,
      fontSize: 50,
      x: 190,
      y: 12,
      scale: 1.06,
      narrow: { x: 170, scale: 0.94 },
      upright: { x: 0, y: -110, scale: 1.08 },
      pointer: { at: 'top right', x: 34, y: -28, size: [128, 350], angle: 71 },
    }),
    side(
      'wheel_record',
      { x: -390, y: 0, narrow: { x: -310, scale: 0.8 }, upright: { x: 0, y: 420 } },
      container(
        { size: [320, 66] },
        sprite('ui/panel-purple', { size: full }),
        withIcon('ui/coin', 40, text('', 'amount', { id: 'txt_initialWin', size: [200, 46], fontSize: 40 })),
      ),
      spinButton('spin_btn_0'),
    ),
    container(
      {
        id: 'repeat',
        hidden: true,
        states: {
          win: [
            to({ visible: true }),
            sound('big-win'),
            par(to({ alpha: [0, 1] }, 200), on('repeated', to({ scale: [0.4, 1], angle: [-120, 0] }, 700, 'spring'))),
          ],
        },
      },
      cover('#180414'),
      beams('#4af0e0'),
      glow(900, '#ff5a8a'),
      container(
        moment.page,
        container(
          { id: 'repeated', ...moment.hero, size: [400, 400], upright: { y: 10, scale: 1.6 } },
          sprite(`${assets}/disc`, { size: full }),
          text('', 'shout', { id: 'txt_repeats', size: [380, 150], fontSize: 150 }),
        ),
        text('wheel_record_again', 'title', { ...moment.title, y: 148, size: [700, 80], fontSize: 60 }),
        captionButton('btn_repeat', 'bonus_continue', moment.button),
      ),
    ),
  ),
);
