import {
  button,
  container,
  on,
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
import { halo } from '../../../framework/look/parts.ts';
import { opening, tallSafeRoom, world } from '../../look/parts.ts';
import { oneOf, wildFound } from './wild-found.look.ts';

const assets = 'BonusAlpineBells';
const icons = Object.fromEntries([1, 2, 3, 4, 5].map((icon) => [`icon_${icon}`, `${assets}/icon-${icon}`]));

/** Hangs from the beam, and swings in the wind. */
function bell(i: number): SourceNode {
  const shows = [
    on(`bell_${i}`, to({ y: -70, scale: 0.7 }, 300, 'spring')),
    on(`hidden_${i}`, to({ visible: true }), to({ scale: [0, 1] }, 380, 'spring')),
  ];
  return button(
    `item_${i}`,
    {
      x: (i - 2) * 216,
      y: i % 2 ? 44 : -16,
      size: [200, 330],
      narrow: { x: (i - 2) * 154, scale: 0.82 },
      upright: { x: i < 3 ? (i - 1) * 196 : (i - 3.5) * 240, y: i < 3 ? -226 : 214, scale: 0.94 },
      touchable: false,
      states: {
        ring: [sound(`${assets}/ring`), on(`bell_${i}`, repeat(3, to({ angle: 22 }, 130), to({ angle: -22 }, 200)), to({ angle: 0 }, 120))],
        win: [on('light', to({ alpha: 0.9 }, 200)), shows, wait(300)],
        left: [shows, to({ brightness: 0.5 }, 200)],
      },
    },
    sprite(`${assets}/cord`, { y: i % 2 ? -177 : -143, size: [18, i % 2 ? 190 : 122], upright: { y: -143, size: [18, 122] } }),
    halo(330, '#ffe9a0', { id: 'light', alpha: 0.12 }),
    sprite(`${assets}/bell`, {
      id: `bell_${i}`,
      y: -20,
      size: [196, 196],
      pivot: 'top',
      states: {
        swing: [
          wait(i * 240),
          repeat(Infinity, to({ angle: 6 }, 900, 'linear'), to({ angle: -6 }, 1800, 'linear'), to({ angle: 0 }, 900, 'linear')),
        ],
      },
      state: 'swing',
    }),
    container({ id: `hidden_${i}`, y: 86, hidden: true }, oneOf(`icon_${i}`, 150, icons)),
  );
}

export default scene(
  `${assets}/scene@.object`,
  container(
    { id: 'game', states: opening('heading', 'bells') },
    world(assets),
    container(
      tallSafeRoom,
      // The beams' posts stand below the screen.
      [-1, 1].map((side) =>
        sprite(`${assets}/shelf`, {
          x: side * 556,
          y: 276,
          size: [920, 42],
          angle: 90,
          narrow: { x: side * 424 },
          upright: { x: side * 316, y: 306, size: [1360, 40] },
        }),
      ),
      // The cords begin behind the beams.
      container({ id: 'bells', y: 30, upright: { y: 60 } }, [0, 1, 2, 3, 4].map(bell)),
      sprite(`${assets}/beam`, { y: -176, size: [1180, 70], narrow: { size: [910, 60] }, upright: { y: -362, size: [690, 60] } }),
      sprite(`${assets}/beam`, { y: 78, size: [690, 60], gone: true, upright: { gone: false } }),
      text('match_wild', 'shout', {
        id: 'heading',
        at: 'top',
        y: 16,
        size: [900, 110],
        fontSize: 74,
        upright: { y: 100, size: [660, 150] },
        wrap: true,
      }),
    ),
    wildFound(
      { icons, ground: '#101c3c', tint: '#ffa4bc' },
      row(
        { y: 142, gap: 14, size: ['own', 72], upright: { y: 345, scale: 1.5 } },
        text('', 'amount', { id: 'txt_free_spins', size: ['own', 72], fontSize: 66 }),
        text('match_free_spins', 'title', { size: ['own', 66], fontSize: 48 }),
      ),
    ),
  ),
);
