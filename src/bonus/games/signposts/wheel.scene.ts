import { scene, sprite } from '../../../engine/scenes/source.ts';
import { floating } from '../../../framework/look/parts.ts';
import { wheel } from '../../look/parts.ts';
import { side, spinButton, wheelScene } from '../wheels/look.ts';

const assets = 'BonusSignposts';

export default scene(
  `${assets}/sceneWheel@.object`,
  wheelScene(
    { assets, opens: ['wheelMain', 'side'], end: { tint: '#ffb05a', ribbon: 'gold' } },
    wheel(
      assets,
      {
        sectors: 8,
        radius: 208,
        fontSize: 46,
        x: -210,
        y: 14,
        scale: 1.06,
        narrow: { x: -170, scale: 0.94 },
        upright: { x: 0, y: -120, scale: 1.1 },
      },
      sprite(`${assets}/hub`, { size: [180, 180] }),
    ),
    side(
      'signposts_wheel',
      { x: 370, narrow: { x: 320, scale: 0.8 }, upright: { x: 0, y: 470 } },
      sprite(`${assets}/moose`, { size: [210, 210], ...floating(8), upright: { gone: true } }),
      spinButton('btn_start'),
    ),
  ),
);
