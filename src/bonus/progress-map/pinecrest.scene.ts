import {
  clip,
  container,
  forever,
  full,
  fullAt,
  list,
  on,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
} from '../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../framework/look/buttons.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { stage } from '../../framework/look/popups.ts';
import { themes } from '../../framework/look/theme.ts';
import { range } from '../../runtime/numbers.ts';
import { gameInfo, mapPicture, picture, tabletHeight, wholeMap } from '../map.look.ts';
import { info } from './info.look.ts';
import { bend, itemCount, MAP_SUPER_COIN_GRAB_PRIZE_INDEX, trailAt, trailWidth, wheelItems, xOfItem } from './pinecrest.ts';

const [height, uprightHeight] = [430, 1000];
/** Upright, the trail winds through the meadow, and the stations stand beside it. */
const uprightTrailY = 70;
const uprightFootOf = (item: number) => Math.round(uprightTrailY - 16 + trailAt(item));
/** Lying, the stations are larger, and fewer of them are seen. */
const lyingScale = 1.3;
/** How long the trail is. */
const [lyingTrail, uprightTrail] = [trailWidth(false), trailWidth(true)];

const amounts = (['start', 'extra', 'total'] as const).map((name, i) =>
  row(
    { at: 'top', y: 56 + 42 * i, size: [188, 40] },
    text(`progressMap_${name}`, 'caption', { at: 'left', size: ['46%', 30] }),
    text('', 'amount', { id: `txt_table_${name}`, at: 'right', size: ['54%', 38], fontSize: name === 'total' ? 32 : 27 }),
  ),
);

const station = (item: number): SourceNode => {
  const isPrize = MAP_SUPER_COIN_GRAB_PRIZE_INDEX.has(item);
  const hasWheel = wheelItems.includes(item);
  const size: readonly [number, number] = isPrize ? [250, 210] : [150, 150];
  const uprightScale = 0.92; // or the edges would show a sliver of the next but one
  const glow = (alpha: number) => on('glow', to({ alpha }));
  const lit = (brightness: number) => on('thing', to({ brightness }));
  return container(
    {
      id: `item${item}`,
      size,
      x: xOfItem(item, lyingTrail) - lyingTrail / 2,
      y: 86 - size[1] / 2,
      narrow: { y: 196 / lyingScale - size[1] / 2 },
      upright: {
        x: xOfItem(item, uprightTrail) - uprightTrail / 2,
        y: uprightFootOf(item) - (size[1] * uprightScale) / 2,
        scale: uprightScale,
      },
      states: {
        default: [glow(0), lit(0.92)],
        passed: [glow(0), lit(0.7)],
        current: [glow(1), lit(1.05)],
        anim: [glow(1), on('thing', to({ scale: 1.2 }, 180), to({ scale: 1 }, 320, 'spring'))],
      },
    },
    container({ id: 'glow', alpha: 0 }, rays(isPrize ? 420 : 300, '#fff2a0', { alpha: 0.9 }), halo(isPrize ? 330 : 230, '#ffe46a')),
    container(
      { id: 'thing', size: full },
      isPrize
        ? [sprite(picture('prize-board'), { size: full }), amounts]
        : item === 0
          ? sprite(picture('tent'), { size: full })
          : [
              sprite(picture('signpost'), { size: full }),
              hasWheel
                ? [
                    halo(150, '#fff8d8', { at: 'top', y: -56, alpha: 1 }),
                    sprite(picture('wheel'), { at: 'top', y: -44, size: [112, 112], brightness: 1.35 }),
                  ]
                : text(String(item), 'label', { x: -8, y: -22, size: [70, 44], fontSize: 38 }),
            ],
    ),
  );
};

/** Upright, the lower end of the meadow. */
const wood = clip(
  { gone: true, upright: { gone: false } },
  (
    [
      ['tree', 250, 300, 230],
      ['tree', -262, 322, 270],
      ['tree', 150, 352, 190],
      ['deer', -34, 396, 190],
      ['mushroom', -150, 446, 74],
      ['mushroom', 92, 452, 58],
    ] as const
  ).map(([name, x, y, size]) => sprite(picture(name), { x, y, size: [size, size] })),
);

/** On a tablet, in the sky between the signs. */
const tallWood = clip(
  { gone: true, narrow: { gone: false } },
  (
    [
      [-195, 40, 290],
      [195, 50, 270],
    ] as const
  ).map(([x, y, size]) => sprite(picture('tree'), { x, y, size: [size, size] })),
);

/** On the meadow: higher up they would cover the stations at both ends. */
const arrow = (id: string, side: 'left' | 'right') =>
  roundButton(id, `arrow-${side}`, { at: side, x: side === 'left' ? 14 : -14, y: 160, size: 72, narrow: { y: 286 }, upright: { y: 420 } });

export default [
  info('progressMap_4', themes.jungle, [
    ['signpost', 'progressMap_pinecrest_1'],
    ['wheel', 'progressMap_pinecrest_2'],
    ['prize-board', 'progressMap_pinecrest_3'],
  ]),
  scene(
    'ProgressMapsModule/progressMap_4/scene@.object',
    container(
      {},
      stage('blue'),
      container(
        wholeMap,
        container(
          { size: [1130, height], y: 6, narrow: { y: -5, size: [1130, tabletHeight] }, upright: { size: [640, uprightHeight], y: 16 } },
          mapPicture('mountains'),
          wood,
          tallWood,
          list(
            'item_slider',
            { ...fullAt(lyingScale), flow: 'right', upright: fullAt(1) },
            container(
              {
                id: 'trail',
                size: [lyingTrail, height / lyingScale],
                narrow: { size: [lyingTrail, tabletHeight / lyingScale] },
                upright: { size: [uprightTrail, uprightHeight] },
              },
              range(Math.ceil(itemCount / bend.items) + 1).map((i) =>
                sprite(picture('trail'), {
                  at: 'left',
                  x: xOfItem((i - 1) * bend.items, uprightTrail),
                  y: uprightTrailY,
                  gone: true,
                  upright: { gone: false },
                }),
              ),
              range(itemCount).map(station),
              container(
                {
                  id: 'selector',
                  size: [120, 120],
                  state: 'idle',
                  states: {
                    idle: on('boot', forever(to({ y: -6 }, 600, 'linear'), to({ y: 0 }, 600, 'linear'))),
                    move_crystal: [sound(picture('jump-1')), on('boot', to({ y: -62 }, 250), to({ y: 0 }, 250, 'in'))],
                    move_table: [sound(picture('jump-3')), on('boot', to({ y: -102, scale: 1.3 }, 500), to({ y: 0, scale: 1 }, 500, 'in'))],
                  },
                },
                sprite(picture('crystal'), { id: 'boot', y: -82, size: [96, 96] }), // it stands on the sign
              ),
            ),
          ),
          sprite('kit/frame', { size: full, margin: -8 }),
          arrow('btn_left', 'left'),
          arrow('btn_right', 'right'),
        ),
        text('progressMap_pinecrest', 'title', { at: 'top', y: 20, size: [460, 64], fontSize: 48, upright: { y: 24, size: [460, 80] } }),
        roundButton('btn_info', 'info', { at: 'top right', x: -26, y: 18, size: 68, upright: { y: 26 } }),
        captionButton('btn_backToGame', 'progressMap_back', {
          at: 'bottom right',
          x: -50,
          y: -16,
          size: [220, 72],
          upright: { at: 'bottom', x: 0, y: -40, size: [320, 88] },
        }),
      ),
      gameInfo('progressMap_coin_grab', 620, 'prize-board', [250, 210], ...amounts),
    ),
  ),
];
