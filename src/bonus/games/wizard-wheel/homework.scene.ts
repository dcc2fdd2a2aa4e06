import {
  button,
  column,
  container,
  full,
  looks,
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
} from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { changingSectors } from '../../look/changing-sectors.ts';
import { finale, opening, wheel, world } from '../../look/parts.ts';
import { cardSides, turned } from './card.look.ts';

const assets = 'BonusHomework';

/** Lies on its face until it is picked; the rest is turned in the end, darker. */
const card = (id: number): SourceNode =>
  button(
    `item_${id}`,
    {
      size: [150, 200],
      touchable: false,
      states: {
        preview: [wait(id * 60), turned(id), wait(900), turned(id, false)],
        open: [sound(`${assets}/spell`), par(turned(id), [to({ scaleY: 1.12 }, 140), to({ scaleY: 1 }, 260, 'spring')])],
        left: [turned(id), to({ brightness: 0.5 }, 200)],
      },
    },
    cardSides(assets, id, (name) => text(`homework_${name}`, 'label', { at: 'bottom', y: -15, size: [110, 40], fontSize: 28 })),
  );

/** They run together and apart again, so that nobody knows which is which. */
const shuffle = [
  wait(200),
  sound('spin'),
  par(
    ...range(6).map((id) =>
      on(
        `item_${id}`,
        to({ x: (1 - (id % 3)) * 172, y: id < 3 ? 110 : -110, angle: (id % 2 ? 1 : -1) * 14 }, 320),
        wait(140),
        to({ x: 0, y: 0, angle: 0 }, 380, 'spring'),
      ),
    ),
  ),
];

const counter = (caption: string, id: string, width: number): SourceNode =>
  container(
    { size: [width, 84] },
    sprite('ui/panel-purple', { size: full }),
    text(caption, 'caption', { at: 'top', y: 6, size: [width - 24, 28], fontSize: 23 }),
    text('', 'amount', { id, y: 12, size: [width - 30, 46], fontSize: 40 }),
  );

export default scene(
  `${assets}/scene@.object`,
  container(
    { id: 'game', states: opening('wheelMain', 'cards', 'counters') },
    world(assets),
    wheel(
      assets,
      {
        sectors: 10,
        radius: 212,
        fontSize: 56,
        room: [110, 64],
        x: -270,
        y: 10,
        scale: 1.02,
        narrow: { x: -208, scale: 0.84 },
        upright: { x: 0, y: -290, scale: 0.92 },
        ...changingSectors(assets),
      },
      sprite(`${assets}/hub`, { size: [170, 170] }),
    ),
    looks(
      {
        id: 'phase',
        x: 310,
        y: -10,
        size: [560, 500],
        narrow: { x: 250, scale: 0.8 },
        upright: { x: 0, y: 318, size: [640, 500], scale: 1.1 },
      },
      {
        cards: container(
          {},
          text('homework_pick', 'title', { at: 'top', y: -16, size: [540, 56], fontSize: 44 }),
          column({ id: 'cards', y: 34, gap: 14, columns: 3, size: ['own', 'own'], states: { shuffle } }, range(6).map(card)),
        ),
        spins: container(
          {},
          halo(620, '#c85ae8', { alpha: 0.7 }),
          sprite(`${assets}/owl`, { y: -150, size: [190, 190], ...floating(10) }),
          text('homework_spin', 'title', { y: -10, size: [450, 64], fontSize: 50, narrow: { x: 14 } }),
          captionButton('btn_spin', 'homework_go', {
            y: 110,
            size: [300, 104],
            touchable: false,
            states: { up: to({ brightness: 1 }), dis: to({ brightness: 0.6 }, 100) },
          }),
        ),
      },
    ),
    row(
      {
        id: 'counters',
        at: 'bottom',
        x: 310,
        y: -14,
        gap: 14,
        size: ['own', 'own'],
        narrow: { x: 250, scale: 0.84 },
        upright: { x: 0, y: -18 },
      },
      counter('homework_left', 'txt_picks', 150),
      counter('bonus_total_win', 'txt_total', 330),
    ),

    finale({ hero: `${assets}/hero`, tint: '#c85ae8', ribbon: 'purple' }),
  ),
);
