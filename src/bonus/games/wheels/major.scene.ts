import { scene, sprite } from '../../../engine/scenes/source.ts';
import { pickTotal } from '../../../framework/look/pick-board.ts';
import { wheel } from '../../look/parts.ts';
import { side, spinButton, wheelScene } from './look.ts';

const assets = 'BonusMajor';

export default scene(
  `${assets}/scene@.object`,
  wheelScene(
    { assets, opens: ['wheelMain', 'side'], end: { tint: '#d08aff', ribbon: 'purple' } },
    wheel(
      assets,
      {
        sectors: 10,
        radius: 226,
        fontSize: 40,
        x: 240,
        y: 24,
        scale: 1.02,
        narrow: { x: 182, scale: 0.9 },
        upright: { x: 0, y: -120, scale: 1.1 },
      },
      sprite(`${assets}/hub`, { size: [180, 180] }),
    ),
    side(
      'wheel_major',
      { x: -350, narrow: { x: -290, scale: 0.8 }, upright: { x: 0, y: 420 } },
      pickTotal('bonus_total_win'),
      spinButton('btn_start'),
    ),
  ),
);
