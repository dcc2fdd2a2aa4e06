import {
  button,
  container,
  forever,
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
import { captionButton } from '../../../framework/look/buttons.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { cover, floating, halo, rays } from '../../../framework/look/parts.ts';
import { moment } from '../../look/moment.ts';
import { covers } from '../../look/parts.ts';
import { counter, heading, roundStage } from '../look.ts';

const assets = 'RoundStriker';
const names = ['grand', 'major', 'minor', 'mini'];
const lights = ['#ff7a5a', '#d48aff', '#6ac0ff', '#8aff7a'];
/** Of the bells along the tower, from its foot. */
const heights = [520, 396, 272, 148];

const plate = (i: number): SourceNode =>
  container(
    {
      id: `jackpot_${i}`,
      at: 'bottom',
      y: -heights[i]! - 8,
      size: [430, 104],
      states: {
        default: on('lit', to({ alpha: 0 }, 160)),
        hit: [
          sound(`${assets}/bell-${i}`),
          repeat(3, par(on('lit', to({ alpha: 1 }, 70)), to({ angle: 3 }, 60)), to({ angle: -3 }, 80)),
          to({ angle: 0 }, 60),
        ],
        best: on('lit', to({ alpha: 0.85 }, 160)),
      },
    },
    halo(560, lights[i]!, { id: 'lit', size: [560, 200], alpha: 0 }),
    sprite(`${assets}/${names[i]}`, { at: 'left', size: [108, 108] }),
    sprite('ui/field', { at: 'right', x: 14, size: [178, 82] }),
    text('', 'amount', { id: `txt_jackpot_${i}`, at: 'right', size: [150, 70], fontSize: 54 }),
  );

/** Of what stands on the grass. */
const shadow = (size: readonly [number, number]) => halo(100, '#0a0216', { at: 'bottom', y: size[1] / 2, size, alpha: 0.8 });

const tower = container(
  { id: 'tower', x: 20, y: 30, size: [430, 660], upright: { x: 0, y: 16, scale: 1.36 }, fit: 1 },
  shadow([260, 60]),
  sprite(`${assets}/bell`, { at: 'top', y: -58, size: [124, 124] }),
  sprite(`${assets}/tower`, { at: 'bottom', size: [150, 650] }),
  [0, 1, 2, 3].map(plate),
  sprite(`${assets}/puck`, {
    id: 'puck',
    at: 'bottom',
    y: -40,
    size: [74, 50],
    states: {
      default: to({ y: 0 }, 420, 'in'),
      ...Object.fromEntries(heights.map((height, i) => [`reach_${i}`, [to({ y: 26 - height }, 900 + (3 - i) * 160, 'out')]])),
    },
  }),
);

const finish = container(
  {
    id: 'end_popup',
    hidden: true,
    states: covers('prize'),
  },
  cover('#14042c'),
  coinShower(14),
  container(
    { id: 'prize', ...moment.page },
    looks(
      { id: 'jackpots', ...moment.hero, size: [340, 340], upright: { y: 10, scale: 1.8 } },
      Object.fromEntries(
        names.map((name, i) => [
          `win_${i}`,
          container({}, rays(1300, lights[i]!), halo(560, lights[i]!), sprite(`${assets}/${name}`, { size: full, ...floating(10) })),
        ]),
      ),
    ),
    text('0', 'amount', { id: 'txt_total_win', ...moment.amount, fontSize: 108, upright: { ...moment.amount.upright, y: 190 } }),
    button(
      'btn_backToGame',
      {
        ...moment.button,
        states: Object.fromEntries(names.map((_, i) => [`up_${i}`, names.map((__, j) => visible(`ground_${j}`, i === j))])),
      },
      ['red', 'gold', 'blue', 'green'].map((colour, i) =>
        container(
          { id: `ground_${i}`, hidden: i > 0 },
          sprite(`ui/button-${colour}-large`, { size: full }),
          text('bonus_continue', colour === 'green' ? 'button' : `button-${colour}`, {
            size: full,
            margin: [20, 4, 20, 14],
            fontSize: 44,
          }),
        ),
      ),
    ),
  ),
);

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    { assets, opens: ['tower', 'strongman'], more: finish },
    heading('round_striker', {
      at: 'top left',
      x: 14,
      y: 2, // above the bunting
      size: [400, 84],
      fontSize: 62,
      upright: { at: 'top', x: 0, y: 56, size: [680, 80] },
    }),
    tower,
    container(
      { id: 'strongman', x: -470, y: 130, size: [260, 400], upright: { at: 'bottom', x: -256, y: -12, scale: 0.58 } },
      shadow([300, 60]),
      halo(560, '#ffb0e8', { alpha: 0.5 }),
      sprite(`${assets}/strongman`, { size: full }),
      sprite(`${assets}/hammer`, {
        id: 'hammer',
        x: 152,
        y: -146,
        size: [180, 300],
        pivot: 'bottom left',
        states: {
          swing: [to({ angle: -50 }, 240), to({ angle: 74 }, 130, 'in'), sound(`${assets}/thud`), wait(60), to({ angle: 0 }, 320)],
        },
      }),
    ),
    counter({
      id: 'txt_blows',
      caption: 'round_blows',
      ground: 'pink',
      at: 'right',
      x: -70,
      y: -70,
      width: 220,
      upright: { at: 'bottom', x: 150, y: -158 },
    }),
    captionButton('btn_strike', 'round_strike', {
      at: 'right',
      x: -20,
      y: 90,
      size: [320, 110],
      touchable: false,
      upright: { at: 'bottom', x: 150, y: -34 },
      states: {
        up: forever(to({ brightness: 1, scale: 1.05 }, 380), to({ scale: 1 }, 380)),
        dis: to({ brightness: 0.55, scale: 0.95 }, 120),
      },
    }),
  ),
);
