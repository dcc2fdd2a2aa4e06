import {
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
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { halo, rays } from '../../../framework/look/parts.ts';
import { opening, world } from '../../look/parts.ts';
import { spinButton } from '../wheels/look.ts';

const assets = 'BonusSignposts';

const line = (name: 'start' | 'extra' | 'total', y: number): SourceNode =>
  row(
    { id: `line_${name}`, y, size: [560, 86], upright: { size: [470, 86] } },
    text(`signposts_${name}`, 'title', { at: 'left', size: ['54%', 60], fontSize: 38 }),
    text('', 'amount', { id: `txt_table_${name}`, at: 'right', size: ['44%', 78], fontSize: name === 'total' ? 72 : 56 }),
  );

/** One line after the other is added up. */
const adds = (name: string) => [
  sound('coins', 0.7),
  on(`line_${name}`, par(to({ alpha: [0, 1] }, 140), to({ scale: [0.5, 1] }, 360, 'spring'))),
];

export default scene(
  `${assets}/sceneTable@.object`,
  container(
    { id: 'game', states: opening('board') },
    world(assets),
    rays(1500, '#ffe9a0', { alpha: 0.5 }),
    halo(900, '#ffb05a'),
    container(
      {
        id: 'board',
        y: -64,
        size: [760, 560],
        scale: 0.94,
        fit: 0.95,
        narrow: { y: -74, scale: 0.96 },
        upright: { size: [690, 900], y: 20 },
      },
      sprite(`${assets}/board`, { size: full, upright: { gone: true } }),
      sprite(`${assets}/board-upright`, { at: 'top', gone: true, upright: { gone: false } }),
      text('signposts_coin_grab', 'shout', { at: 'top', y: 24, size: [580, 100], fontSize: 66, upright: { size: [520, 100] } }),
      container(
        {
          id: 'table',
          size: full,
          upright: { y: 150, scale: 1.04 },
          states: {
            count: [adds('start'), wait(260), adds('extra'), wait(260), adds('total')],
            /** Without a line for nothing. */
            count_start: [
              visible('line_extra', false),
              visible('heap'),
              on('coins', to({ y: 57, scale: 1.42 })),
              on('line_start', to({ y: 84 })),
              adds('start'),
              wait(260),
              adds('total'),
            ],
            go: [sound('win-3'), on('line_total', to({ scale: 1.25 }, 260, 'spring'), to({ scale: 1 }, 200))],
          },
        },
        container(
          { gone: true, upright: { gone: false } },
          sprite('ui/coins-4', { id: 'coins', y: -290, size: [370, 262], stretch: 'fit' }),
        ),
        // Where the line about extras would be.
        sprite('ui/coins-4', { id: 'heap', y: -82, size: [230, 136], stretch: 'fit', hidden: true, upright: { gone: true } }),
        line('start', -50),
        line('extra', 46),
        sprite('ui/inset', { y: 156, size: [620, 110], upright: { size: [500, 110] } }),
        line('total', 156),
      ),
    ),
    spinButton('btn_start', { at: 'bottom', y: -28, upright: { y: -130, scale: 1.15 } }),
  ),
);
