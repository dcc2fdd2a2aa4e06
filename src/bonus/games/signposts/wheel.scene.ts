import { container, full, scene, sprite } from '../../../engine/scenes/source.ts';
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
        y: 24,
        scale: 1.02,
        narrow: { x: -176, scale: 0.92 },
        upright: { x: 0, y: -76, scale: 1.1 },
      },
      sprite(`${assets}/hub`, { size: [180, 180] }),
    ),
    side(
      'signposts_wheel',
      { x: 370, narrow: { x: 304, scale: 0.78 }, upright: { x: 0, y: 470 } },
      container(
        { size: [200, 200], upright: { gone: true } },
        sprite('ui/round-purple', { size: full }),
        sprite(`${assets}/moose`, { y: 4, size: [144, 144] }),
      ),
      spinButton('btn_start'),
    ),
  ),
);
