import {
  button,
  column,
  container,
  full,
  on,
  par,
  repeat,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { wheel } from '../../look/parts.ts';
import { spinButton, wheelScene } from './look.ts';

const assets = 'BonusEpisodes';

/** Its lid has a number. Whoever taps it sees for a moment what is in it. */
const can = (i: number): SourceNode => {
  const opens = par(on(`lid_${i}`, to({ alpha: 0 }, 120)), on(`prize_${i}`, to({ alpha: 1, scale: [0.4, 1] }, 300, 'spring')));
  return button(
    `item_${i}`,
    {
      size: [132, 132],
      touchable: false,
      states: {
        peek: [sound('button'), opens, wait(1400), par(on(`lid_${i}`, to({ alpha: 1 }, 200)), on(`prize_${i}`, to({ alpha: 0 }, 120)))],
        win: [sound('level-up'), opens, on('light', to({ alpha: 0.9 }, 120)), repeat(3, to({ scale: 1.16 }, 150), to({ scale: 1 }, 200))],
      },
    },
    halo(220, '#ffe46a', { id: 'light', alpha: 0 }),
    sprite(`${assets}/can`, { size: full }),
    text(String(i + 1), 'title', { id: `lid_${i}`, y: 2, size: [60, 60], fontSize: 46 }),
    container(
      { id: `prize_${i}`, alpha: 0 },
      sprite('ui/panel-purple', { size: [128, 58] }),
      text('', 'amount', { id: 'value', size: [112, 48], fontSize: 38 }),
    ),
  );
};

export default scene(
  `${assets}/scene@.object`,
  wheelScene(
    { assets, opens: ['wheelMain', 'side'], end: { tint: '#ff4a5c', ribbon: 'gold' } },
    sprite(`${assets}/popcorn`, { at: 'bottom right', x: -8, y: -8, size: [150, 150], ...floating(6), upright: { gone: true } }),
    wheel(
      assets,
      {
        sectors: 8,
        radius: 188,
        fontSize: 66,
        x: -250,
        y: 14,
        scale: 1.02,
        narrow: { x: -196, scale: 0.86 },
        upright: { x: 0, y: -172, scale: 1.06 },
      },
      sprite(`${assets}/hub`, { size: [150, 150] }),
    ),
    column(
      { id: 'side', gap: 18, size: [460, 'own'], x: 330, narrow: { x: 270, scale: 0.8 }, upright: { x: 0, y: 432, scale: 1.04 } },
      text('wheel_episodes', 'shout', { size: [460, 130], fontSize: 62, wrap: true }),
      row({ gap: 10, size: ['own', 132], scale: 0.86 }, [0, 1, 2, 3].map(can)),
      text('wheel_episodes_hint', 'label', { size: [460, 32], fontSize: 25 }),
      spinButton('btn_start', { touchable: true }),
    ),
  ),
);
