import {
  button,
  container,
  full,
  type Look,
  looks,
  on,
  par,
  repeat,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
  visibleOnly,
  wait,
} from '../../../engine/scenes/source.ts';
import { halo, withIcon } from '../../../framework/look/parts.ts';
import { finale, opening, soundState, world } from '../../look/parts.ts';

const assets = 'BonusPyramid';
/** From the foot of the pyramid to its top. */
const rows = [6, 5, 4, 3, 2];
const [width, height] = [136, 106];

const shows = (kind: 'coins' | 'sun' | 'scorpion', ...then: States[string][]): States[string] => [
  visible('stone', false),
  visible('face'),
  on('faceLook', to({ alpha: 1 })),
  kindOf(kind),
  then,
];
const kindOf = (kind: string) => visibleOnly(['coins', 'sun', 'scorpion'], kind);
const turning = (kind: 'coins' | 'sun' | 'scorpion', ...then: States[string][]) => [
  to({ scaleY: 0 }, 110, 'in'),
  shows(kind),
  to({ scaleY: 1 }, 300, 'spring'),
  then,
];
const dark = to({ brightness: 0.5 }, 160);

const stoneStates: States = {
  closed: [on('stone', to({ brightness: 0.8 }))],
  intro: [on('stone', to({ brightness: 1 }, 200)), to({ y: -16 }, 130), to({ y: 0 }, 260, 'spring')],
  up: on('stone', repeat(Infinity, to({ brightness: 1.22 }, 600), to({ brightness: 1 }, 600))),
  win: turning('coins', on('light', to({ alpha: 0.9 }, 160))),
  win_all: turning('sun', on('light', to({ alpha: 1 }, 120)), repeat(2, to({ scale: 1.2 }, 140), to({ scale: 1 }, 200))),
  win_finish: [sound('coin'), to({ scale: 1.18 }, 110), to({ scale: 1 }, 220, 'spring')],
  lose: [turning('scorpion'), sound('error'), repeat(3, to({ angle: -8 }, 60), to({ angle: 8 }, 80)), to({ angle: 0 }, 60), wait(300)],
  win_static: shows('coins'),
  win_all_static: shows('sun'),
  win_dim: turning('coins', dark),
  win_all_dim: turning('sun', dark),
  lose_dim: turning('scorpion', dark),
  win_dim_static: shows('coins', dark),
  win_all_dim_static: shows('sun', dark),
  win_lose_dim_static: shows('scorpion', dark),
};

const stone = (id: number, place: Look): SourceNode =>
  button(
    `item_${id}`,
    { size: [width - 4, height - 4], touchable: false, states: stoneStates, state: 'closed', ...place },
    halo(190, '#ffe46a', { id: 'light', alpha: 0 }),
    sprite(`${assets}/stone`, { id: 'stone', size: full }),
    container(
      { id: 'face', hidden: true },
      sprite(`${assets}/hollow`, { id: 'faceLook', size: full }),
      sprite('ui/coin', { id: 'coins', y: -20, size: [44, 44], hidden: true }),
      sprite(`${assets}/sun`, { id: 'sun', size: [92, 92], hidden: true }),
      sprite(`${assets}/scorpion`, { id: 'scorpion', size: [88, 88], hidden: true }),
      text('', 'amount', { id: 'value', y: 24, size: [120, 46], fontSize: 38 }),
    ),
  );

let first = 0;
const stones = rows.map((count, line) => {
  const from = first;
  first += count;
  return Array.from({ length: count }, (_, i) => {
    const [x, y] = [(i - (count - 1) / 2) * width, (2 - line) * height];
    return stone(from + i, { x, y, upright: { x: x * 0.85, y: y * 1.3, size: [width * 0.85 - 4, height * 1.3 - 4] } });
  });
});

export default scene(
  `${assets}/scene@.object`,
  container(
    { id: 'game', states: opening('heading', 'pyramid', 'totals') },
    world(assets),
    soundState('reveal_multiplier', `${assets}/reveal`),
    soundState('multiplier_added_to_total', 'coins'),
    container(
      { id: 'pyramid', x: -130, y: 70, narrow: { x: -126, scale: 0.82 }, upright: { x: 0, y: -24 } },
      sprite(`${assets}/sun`, { y: -330, size: [120, 120], upright: { y: -408, size: [110, 110] } }),
      stones,
    ),
    container(
      {
        id: 'touch_select',
        at: 'top left',
        x: 24,
        y: 20,
        size: [340, 180],
        states: { anim: par(to({ scale: [0.7, 1] }, 360, 'spring')), default: to({ scale: 1 }) },
        narrow: { x: 12, y: 18, size: [276, 140] }, // beside the sun
        upright: { at: 'top', x: 0, y: 62, size: [680, 84] },
      },
      text('climb_pyramid', 'shout', { id: 'heading', size: full, fontSize: 58, wrap: true }),
    ),
    container(
      {
        id: 'totals',
        at: 'right',
        x: -30,
        size: [290, 260],
        narrow: { scale: 0.82, x: -16 },
        upright: { at: 'bottom', x: 0, y: -24 },
      },
      sprite('ui/panel-gold', { size: full }),
      text('climb_total', 'label-small', { at: 'top', y: 18, size: [250, 26] }),
      row(
        { y: -44, gap: 4, size: ['own', 84] },
        text('×', 'label', { size: [40, 70], fontSize: 56 }),
        text('0', 'label', { id: 'total_multiplier', size: ['own', 84], fontSize: 78 }),
      ),
      looks(
        { id: 'bet_label', y: 38, size: [250, 28] },
        {
          average_bet: text('climb_average_bet', 'label-small', { size: full, fontSize: 23 }),
          bet: text('climb_bet', 'label-small', { size: full, fontSize: 23 }),
        },
      ),
      withIcon('ui/coin', 38, text('', 'label', { id: 'average_bet', size: ['own', 48], fontSize: 42 }), { y: 82 }),
    ),
    finale({ hero: `${assets}/sun`, tint: '#ffb84a', ribbon: 'gold' }),
  ),
);
