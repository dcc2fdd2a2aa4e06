import { container, full, on, par, repeat, scene, sound, type SourceNode, sprite, text, to, wait } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { startPopup } from '../../look/parts.ts';
import { heading, roundStage } from '../look.ts';
import { passing, winners } from './express.ts';

const assets = 'RoundExpress';
const wagonWidth = 214;

const wagon = (textId: string, x: number, id?: string): SourceNode =>
  container(
    {
      size: [200, 170],
      x,
      ...(id && {
        id,
        states: {
          win: [
            sound('coins'),
            par(on('shine', to({ alpha: 0.9 }, 120)), to({ y: -30, scale: 1.1 }, 150)),
            to({ y: 0, scale: 1 }, 260, 'spring'),
          ],
        },
      }),
    },
    id !== undefined && halo(320, '#ffe46a', { id: 'shine', alpha: 0 }),
    sprite(`${assets}/wagon`, { size: full }),
    text('', 'amount', { id: textId, y: -3, size: [130, 72], fontSize: 62 }),
  );
const engine = (x: number): SourceNode => sprite(`${assets}/engine`, { x, y: -24, size: [210, 210] });
const [start, end] = [1100, -760 - passing * wagonWidth];
const halfway = (start + end) / 2;

const train = container(
  {
    id: 'train',
    y: -96,
    size: [10, 10],
    state: 'default',
    states: {
      default: ['loop0', 'loop1', 'single', 'arriving'].map((id) => on(id, to({ x: 2400 }))),
      // Each comes when the other is halfway, so that the rails are never empty.
      timerLoop: par(
        [sound(`${assets}/chug`, 0.5), on('loop0', to({ x: [start, end] }, 2600, 'linear'))],
        [
          on('loop1', to({ x: [halfway, end] }, 1300, 'linear')),
          sound(`${assets}/chug`, 0.5),
          on('loop1', to({ x: [start, halfway] }, 1300, 'linear')),
        ],
      ),
      // One more wagon rushes past, then the brakes squeal.
      timerTransition: [
        par(on('loop0', to({ x: end }, 700, 'linear')), on('loop1', to({ x: end }, 700, 'linear'))),
        on('single', to({ x: [start, -760 - wagonWidth] }, 900, 'linear')),
        sound(`${assets}/brake`),
        on('arriving', to({ x: [1500, 0] }, 1900, 'out')),
        repeat(2, on('arriving', to({ x: 10 }, 60), to({ x: 0 }, 80))),
      ],
    },
  },
  [0, 1].map((loop) =>
    container(
      { id: `loop${loop}` },
      engine(-190),
      Array.from({ length: passing }, (_, i) => wagon(`loop${loop}_multiplier_${i}`, i * wagonWidth)),
    ),
  ),
  container({ id: 'single' }, wagon('transition_multiplier', 0)),
  container(
    { id: 'arriving' },
    engine(-wagonWidth * 2),
    Array.from({ length: winners }, (_, i) => wagon(`win_multiplier_${i}`, (i - 1) * wagonWidth, `wagon_${i}`)),
  ),
);

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    {
      assets,
      hero: `${assets}/engine`,
      tint: '#ffb07a',
      more: startPopup(
        { assets, title: 'round_express', hint: 'round_express_hint', ground: '#2c0c1c', tint: '#ffb07a' },
        halo(460, '#ffb07a'),
        sprite(`${assets}/engine`, { size: [290, 290], ...floating(8) }),
      ),
    },
    heading('round_express', { upright: { y: 76, size: [680, 110] } }),
    container(
      { y: 226, upright: { y: 310, scale: 1.1 } },
      sprite(`${assets}/bank`, { y: 240, size: [1700, 560] }),
      sprite(`${assets}/rails`, { size: [1700, 60] }),
      train,
    ),
    container(
      { at: 'top', y: 110, size: [300, 96], upright: { y: 440, scale: 2.1 } },
      sprite('ui/panel-pink', { size: full }),
      text('round_for', 'caption', { at: 'top', y: 10, size: [250, 28], fontSize: 23 }),
      text('', 'amount', { id: 'txt_stake', y: 14, size: [250, 50], fontSize: 46 }),
    ),
    container(
      {
        id: 'sum',
        at: 'top',
        y: 96,
        size: [560, 130],
        alpha: 0,
        acceptTouch: false,
        upright: { y: 437, size: [480, 150], scale: 1.4 },
        states: { show: [to({ alpha: 1, scale: [0.4, 1] }, 360, 'spring'), wait(300)] },
      },
      sprite('ui/panel-purple', { size: full }),
      text('', 'label', { id: 'txt_formula', at: 'top', y: 14, size: ['90%', 40], fontSize: 32 }),
      text('0', 'amount', { id: 'txt_sum', y: 24, size: ['90%', 62], fontSize: 56 }),
    ),
    captionButton('btn_signal', 'round_signal', {
      at: 'bottom',
      y: -14,
      size: [340, 100],
      colour: 'red',
      touchable: false,
      upright: { y: -170, scale: 1.2 },
      states: { dis: to({ brightness: 0.55, scale: 0.95 }, 140) },
    }),
  ),
);
