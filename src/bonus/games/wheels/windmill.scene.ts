import { container, full, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { withIcon } from '../../../framework/look/parts.ts';
import { wheel } from '../../look/parts.ts';
import { passing, side, spinButton, wheelScene } from './look.ts';

const assets = 'BonusWindmill';

export default scene(
  `${assets}/scene@.object`,
  wheelScene(
    { assets, opens: ['wheelMain', 'side'], end: { tint: '#ffb0d8', title: 'wheel_puzzle_coins', ribbon: 'purple' } },
    container(
      { x: -210, size: [600, 720], narrow: { x: -180 }, upright: { x: 0, y: -214 } },
      sprite(`${assets}/tower`, { y: 200, size: [420, 650] }),
      wheel(
        assets,
        { sectors: 8, radius: 158, room: [92, 62], fontSize: 54, y: -30, scale: 0.98, pointer: { y: -22 } },
        sprite(`${assets}/hub`, { size: [130, 130] }),
      ),
    ),
    side(
      'wheel_windmill',
      { x: 312, y: 10, narrow: { x: 300, scale: 0.82 }, upright: { x: 0, y: 510, scale: 0.94 } },
      container(
        { size: [320, 72] },
        sprite('ui/panel-purple', { size: full }),
        withIcon(`${assets}/piece`, 52, text('', 'amount', { id: 'txt_balance', size: [190, 50], fontSize: 42 })),
      ),
      spinButton('item_0'),
    ),
    passing(
      'pieces',
      [-1, 0, 1].map((i) => sprite(`${assets}/hero`, { x: i * 170, y: Math.abs(i) * 60, angle: i * 20, size: [230, 230] })),
    ),
  ),
);
