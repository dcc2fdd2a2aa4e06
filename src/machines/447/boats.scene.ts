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
    sprite(`${assets}/sign`, { size: full }),
    sprite(`${assets}/boat-${item}`, { id: 'boat', at: 'top', y: 26, size: [200, 200] }),
    text('', 'shout', { id: `txt_freeSpins_${item}`, y: 56, size: [260, 110], fontSize: 104 }),
    text('machine_free_spins', 'caption', { y: 116, size: [270, 34], fontSize: 28 }),
    text('', 'label', { id: `txt_wild_${item}`, at: 'bottom', y: -26, size: [290, 40], fontSize: 30 }),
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
        upright: { flow: 'down', scale: 0.78, gap: 10, y: 96 },
      },
      trips.map((_, item) => boat(item)),
    ),
  ),
);
