import { opening, world } from '../../bonus/look/parts.ts';
import {
  button,
  container,
  full,
  on,
  par,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { trips } from './trips.ts';

const assets = 'BonusBoats';

const boat = (item: number): SourceNode =>
  button(
    `item_${item}`,
    {
      size: [340, 430],
      upright: { size: [640, 270] },
      touchable: false,
      states: {
        left: to({ alpha: 0.35, scale: 0.9 }, 300),
        win: [
          sound('win-3'),
          par(on('light', to({ alpha: 1 }, 200)), to({ scale: 1.1 }, 400, 'spring')),
          on('boat', to({ x: 500 }, 900, 'in')),
          wait(200),
        ],
      },
    },
    container({ id: 'light', alpha: 0 }, rays(560, '#ffe9a0'), halo(460, '#8ae8ff')),
    sprite(`${assets}/sign`, { size: full, upright: { gone: true } }),
    sprite(`${assets}/wide-sign`, { size: full, gone: true, upright: { gone: false } }),
    sprite(`${assets}/boat-${item}`, { id: 'boat', at: 'top', y: 14, size: [190, 190], upright: { at: 'left', x: 36, y: 0 } }),
    text('', 'shout', { id: `txt_freeSpins_${item}`, y: 40, size: [260, 110], fontSize: 104, upright: { x: 98, y: -52 } }),
    text('machine_free_spins', 'caption', { y: 122, size: [270, 34], fontSize: 28, upright: { x: 98, y: 32 } }),
    text('', 'label', {
      id: `txt_wild_${item}`,
      at: 'bottom',
      y: -26,
      size: [290, 40],
      fontSize: 30,
      upright: { x: 98, y: -34, size: [370, 44] },
    }),
  );

export default scene(
  `${assets}/scene@.object`,
  container(
    { id: 'game', states: opening('title', 'boats') },
    world(assets),
    text('lobster_choose', 'shout', {
      id: 'title',
      at: 'top',
      y: 30,
      size: [900, 110],
      fontSize: 74,
      upright: { y: 80, size: [660, 100] },
    }),
    row(
      {
        id: 'boats',
        y: 56,
        size: ['own', 'own'],
        gap: 26,
        narrow: { scale: 0.85 },
        upright: { flow: 'down', gap: 14, y: 76 },
      },
      trips.map((_, item) => boat(item)),
    ),
  ),
);
