import {
  button,
  container,
  full,
  on,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
  repeat,
} from '../../../engine/scenes/source.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { finale, opening, world } from '../../look/parts.ts';

const assets = 'GameFieldPickBonus_Quillmoor';
const [reels, rows] = [5, 3];

const cell = (i: number): SourceNode => {
  const opens = [
    on(`quill_${i}`, to({ y: -60, alpha: 0, angle: 50 }, 320)),
    on('value', to({ visible: true }), to({ scale: [0.2, 1] }, 360, 'spring')),
  ];
  return button(
    `item_${i}`,
    {
      y: ((i % rows) - 1) * 146,
      size: [150, 140],
      upright: { y: ((i % rows) - 1) * 224, scale: 1.1 },
      touchable: false,
      states: {
        open: [sound(`${assets}/scratch`), on('light', to({ alpha: 0.9 }, 160)), opens, wait(160)],
        left: [opens, to({ brightness: 0.45 }, 200)],
      },
    },
    halo(190, '#a8fff0', { id: 'light', alpha: 0 }),
    sprite(`${assets}/feather`, {
      id: `quill_${i}`,
      size: [122, 122],
      states: {
        sway: [
          wait((i * 310) % 1700),
          repeat(Infinity, to({ angle: 6 }, 700, 'linear'), to({ angle: -6 }, 1400, 'linear'), to({ angle: 0 }, 700, 'linear')),
        ],
      },
      state: 'sway',
    }),
    text('', 'amount', { id: 'value', size: [140, 90], fontSize: 78, hidden: true }),
  );
};

export default scene(
  'FreeSpinsGameModule/FreeSpinsGame_4/scene@.object',
  container(
    { id: 'game', states: opening('heading', 'field', 'total') },
    world(assets),
    row(
      { id: 'field', y: 18, gap: 10, size: ['own', 'own'], narrow: { scale: 0.96 }, upright: { scale: 0.8, y: 10 } },
      Array.from({ length: reels }, (_, reel) =>
        container(
          {
            id: `reel_${reel}`,
            size: [160, 452],
            upright: { size: [160, 690] },
            states: { open: to({ brightness: 1 }), done: to({ brightness: 0.8 }, 200) },
          },
          sprite(`${assets}/reel`, { size: full }),
          Array.from({ length: rows }, (__, line) => cell(reel * rows + line)),
        ),
      ),
    ),
    text('match_quills', 'shout', {
      id: 'heading',
      at: 'top',
      y: 4,
      size: [900, 100],
      fontSize: 62,
      upright: { y: 150, size: [680, 170] },
      wrap: true,
    }),
    container(
      {
        id: 'total',
        at: 'bottom',
        y: -14,
        size: [390, 88],
        upright: { y: -190, scale: 1.25 },
        states: { win: [to({ scale: 1.16 }, 130), to({ scale: 1 }, 280, 'spring')] },
      },
      sprite('ui/panel-teal', { size: full }),
      sprite(`${assets}/frog`, { at: 'left', x: 10, y: -10, size: [92, 92], ...floating(3) }),
      row(
        { x: 44, gap: 16, size: ['own', 60], fit: 0.72 },
        text('match_free_spins', 'label', { size: ['own', 44], fontSize: 34 }),
        text('0', 'amount', { id: 'txt_total', size: ['own', 60], fontSize: 54 }),
      ),
    ),
    finale({ hero: `${assets}/hero`, tint: '#6af0e0', title: 'match_free_spins', ribbon: 'blue' }),
  ),
);
