import { container, full, repeat, scene, sprite, text, to, wait } from '../../../engine/scenes/source.ts';
import { halo } from '../../../framework/look/parts.ts';
import { side, spinButton, wheelScene } from './look.ts';

const assets = 'BonusCompass';
const sectors = 12;

/** Here the sectors stand still, and a needle turns with its light. */
const compass = container(
  {
    id: 'wheelMain',
    y: 6,
    size: [600, 600],
    scale: 1.08,
    narrow: { x: -168, scale: 0.94 },
    upright: { x: 0, y: -100, scale: 1.08 },
    x: -200,
  },
  halo(900, '#7ac0ff', { alpha: 0.5 }),
  sprite(`${assets}/disc`, { size: full }),
  Array.from({ length: sectors }, (_, i) =>
    container(
      { angle: (360 * i) / sectors },
      sprite(`${assets}/beam`, {
        id: `sector_${i}`,
        size: full,
        alpha: 0,
        blend: 'add',
        states: { win: [wait(i * 70), repeat(3, to({ alpha: 0.9 }, 140), to({ alpha: 0.2 }, 140)), to({ alpha: 0.7 }, 100)] },
      }),
      text('', 'label', { id: `wheel_txt_${i}`, y: -218, size: [112, 52], fontSize: 40 }),
    ),
  ),
  container(
    { id: 'wheel' },
    sprite(`${assets}/beam`, {
      id: 'beam',
      size: full,
      alpha: 0,
      blend: 'add',
      states: { win: [repeat(4, to({ alpha: 0.95 }, 110), to({ alpha: 0.15 }, 130)), to({ alpha: 0.8 }, 120)] },
    }),
    sprite(`${assets}/needle`, { size: full }),
  ),
  sprite(`${assets}/rim`, { size: full }),
);

export default scene(
  `${assets}/scene@.object`,
  wheelScene(
    { assets, opens: ['wheelMain', 'side'], end: { tint: '#7ac0ff', ribbon: 'blue' } },
    compass,
    side(
      'wheel_compass',
      { x: 370, y: 0, narrow: { x: 302, scale: 0.76 }, upright: { x: 0, y: 480 } },
      container(
        { size: [160, 160], upright: { gone: true } },
        sprite('ui/round-purple', { size: full }),
        sprite(`${assets}/scroll`, { size: [100, 100] }),
      ),
      spinButton('btn_start'),
    ),
    sprite(`${assets}/anchor`, { at: 'bottom right', x: -14, y: -14, size: [130, 130], angle: 14 }),
  ),
);
