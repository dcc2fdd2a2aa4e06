import {
  button,
  container,
  full,
  looks,
  on,
  par,
  repeat,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { halo, withIcon } from '../../../framework/look/parts.ts';
import { finale, helpButtons, helpPage, opening, world } from '../../look/parts.ts';

const assets = 'BonusNests';
/** Four in a nest, heaped up. */
const heap = [[-74, 0], [0, 12], [74, 0], [0, -74]] as const; // prettier-ignore

function egg(i: number): SourceNode {
  const [x, y] = heap[i % 4]!;
  const breaks = [visible(`shell_${i}`, false), on(`inside_${i}`, to({ visible: true }), to({ scale: [0.3, 1] }, 340, 'spring'))];
  return button(
    `item_${i}`,
    {
      x,
      y: y - 4,
      size: [112, 124],
      touchable: false,
      states: {
        open: [
          sound(`${assets}/crack`),
          repeat(2, to({ angle: -9 }, 50), to({ angle: 9 }, 70)),
          to({ angle: 0 }, 40),
          on('light', to({ alpha: [0.9, 0] }, 500)),
          breaks,
          wait(140),
        ],
        left: [breaks, to({ brightness: 0.5, scale: 0.9 }, 200)],
      },
    },
    halo(190, '#ffe9a0', { id: 'light', alpha: 0 }),
    sprite(`${assets}/egg-${i % 3}`, {
      id: `shell_${i}`,
      size: [112, 124],
      states: {
        wobble: [wait((i * 530) % 3100), repeat(Infinity, to({ angle: 5 }, 80), to({ angle: -5 }, 110), to({ angle: 0 }, 80), wait(2900))],
      },
      state: 'wobble',
    }),
    container(
      { id: `inside_${i}`, hidden: true },
      looks(
        { id: `kind_${i}` },
        {
          EGG: sprite('ui/coin', { y: -16, size: [76, 76] }),
          GOLDEN: sprite(`${assets}/crown`, { y: -18, size: [96, 96] }),
          CHICK: sprite(`${assets}/chick`, { size: [116, 116] }),
        },
      ),
      // Beside the egg in the middle, which lies before its neighbours.
      text('', 'amount', { id: 'value', x: Math.sign(x) * 16, y: 28, size: [104, 46], fontSize: 38 }),
    ),
  );
}

const nest = (i: number): SourceNode => {
  /** Upright, the higher ones have longer posts. */
  const longer = (2 - i) * 259;
  return container(
    {
      x: (i - 1) * 360,
      y: i === 1 ? 72 : -24,
      size: [330, 300],
      narrow: { x: (i - 1) * 306, scale: 0.92 },
      upright: { x: (i - 1) * 146, y: (i - 1) * 290, scale: 1.12 },
    },
    sprite(`${assets}/post`, {
      at: 'bottom',
      y: i === 1 ? 104 : 160,
      size: [250, 220],
      upright: { y: 160 + longer, size: [250, 220 + longer] },
    }),
    sprite(`${assets}/nest`, { at: 'bottom', size: [330, 170] }),
    [3, 0, 2, 1].map((place) => egg(i * 4 + place)),
    sprite(`${assets}/straw`, { at: 'bottom', y: 4, size: [330, 92], acceptTouch: false }),
  );
};

export default scene(
  `${assets}/scene@.object`,
  container(
    { id: 'game', states: opening('heading', 'nests', 'totals') },
    world(assets),
    container({ id: 'nests', y: 10, upright: { y: 10 } }, [0, 1, 2].map(nest)),
    text('climb_nests', 'shout', { id: 'heading', at: 'top', y: 8, size: [760, 90], fontSize: 64, upright: { y: 92, size: [660, 110] } }),
    container(
      { id: 'totals', at: 'bottom', y: -10, size: [620, 92], upright: { y: -50 } },
      sprite('ui/panel-gold', { size: full }),
      container(
        { at: 'left', x: 20, size: [200, 76] },
        text('climb_average_bet', 'label-small', { at: 'top', y: -3, size: [190, 28], fontSize: 23 }),
        withIcon('ui/coin', 32, text('', 'label', { id: 'average_bet', size: ['own', 42], fontSize: 36 }), { y: 13 }),
      ),
      container(
        { at: 'right', x: -24, size: [350, 76] },
        text('bonus_total_win', 'label-small', { at: 'top', y: -3, size: [330, 28], fontSize: 23 }),
        text('0', 'label', { id: 'total_amount', y: 13, size: [340, 50], fontSize: 46 }),
      ),
      text('', 'amount', {
        id: 'current_amount',
        x: 120,
        y: -120,
        size: [360, 70],
        fontSize: 60,
        alpha: 0,
        states: {
          fly: [
            par(to({ alpha: [0, 1] }, 120), to({ y: [0, -24], scale: [0.5, 1.1] }, 260, 'spring')),
            wait(160),
            par(to({ y: 120 }, 240, 'in'), to({ alpha: 0 }, 240, 'in')),
          ],
        },
      }),
    ),
    helpButtons(),
    helpPage('climb_nests_help', 'climb_nests_help', [`${assets}/egg-0`, 'ui/coins-4', `${assets}/chick`]),
    finale({ hero: `${assets}/hen`, tint: '#ffe08a', ribbon: 'gold' }),
  ),
);
