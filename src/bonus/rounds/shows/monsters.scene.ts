import {
  button,
  container,
  fill,
  forever,
  full,
  on,
  par,
  repeat,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { halo, rays } from '../../../framework/look/parts.ts';
import { helpSheet, helpWords, soundState } from '../../look/parts.ts';
import { counter, heading, roundStage } from '../look.ts';

const assets = 'RoundMonsters';
const monsters = [
  { name: 'grub', tint: '#8aff9a' },
  { name: 'imp', tint: '#ff9a8a' },
  { name: 'blob', tint: '#c89aff' },
  { name: 'yeti', tint: '#8ad8ff' },
];

const monster = ({ name, tint }: (typeof monsters)[number], i: number): SourceNode => {
  const jump = [to({ y: -56, scaleY: 1.1 }, 180), to({ y: 0, scaleY: 0.88 }, 160, 'in'), to({ scaleY: 1 }, 160)];
  return container(
    { x: (i - 1.5) * 292, y: 20, size: [250, 420], upright: { x: (i % 2 ? 1 : -1) * 172, y: i < 2 ? -190 : 236 } },
    container(
      {
        id: `light_${i}`,
        states: {
          default: [on('beam', to({ alpha: 0.75 }, 200)), to({ brightness: 1, saturation: 1 }, 200)],
          dis: [on('beam', to({ alpha: 0.08 }, 200)), to({ brightness: 0.5, saturation: 0.6 }, 200)],
          chosen: [sound('coins'), repeat(2, on('beam', to({ alpha: 1 }, 120), to({ alpha: 0.3 }, 120)))],
        },
      },
      sprite(`${assets}/beam`, {
        id: 'beam',
        at: 'bottom',
        y: -40,
        size: [270, 560],
        tint,
        blend: 'add',
        ...(i > 1 && { upright: { size: [270, 410] } }),
      }),
      sprite(`${assets}/tub`, { at: 'bottom', y: -20, size: [230, 120] }),
      button(
        `monster_${i}`,
        { size: [210, 230], y: 10, touchable: false },
        container(
          {
            id: `animation_${i}`,
            pivot: 'bottom',
            states: {
              default: to({ y: 0, angle: 0, scale: 1, scaleX: 1, scaleY: 1 }, 120),
              idle_0: [sound(`${assets}/voice-${i}`, 0.5), repeat(2, to({ angle: 9 }, 160), to({ angle: -9 }, 200)), to({ angle: 0 }, 120)],
              idle_1: [sound(`${assets}/voice-${i}`, 0.6), repeat(2, ...jump)],
              win: [
                sound('win-3'),
                par(repeat(2, to({ scaleX: -1 }, 150), to({ scaleX: 1 }, 150)), repeat(2, ...jump)),
                to({ scale: 1.2 }, 200),
                to({ scale: 1 }, 200),
              ],
            },
          },
          sprite(`${assets}/${name}`, { size: full, stretch: 'fit' }),
        ),
      ),
      container(
        { at: 'bottom', y: -56, size: [150, 46] },
        sprite('ui/inset', { size: full }),
        sprite('ui/star', { at: 'left', x: 6, size: [36, 36] }),
        text('', 'label', { id: `stars_${i}`, x: 18, size: [90, 36], fontSize: 30 }),
      ),
    ),
    text('', 'amount', {
      id: `prize_${i}`,
      at: 'top',
      y: 10,
      size: [250, 80],
      fontSize: 66,
      alpha: 0,
      states: { show: [sound('coins'), to({ alpha: 1 }), to({ scale: [0.2, 1], y: [80, 0] }, 460, 'spring'), wait(260)] },
    }),
  );
};

/** Asks once more before one of them comes into the ring, and before the show begins. */
const dialog = (
  { name, tint, question = 'round_shall_it_come' }: (typeof monsters)[number] & { question?: string },
  i: number,
): SourceNode =>
  container(
    {
      id: `dialog_${i}`,
      hidden: true,
      acceptTouch: true,
      states: {
        show: [
          to({ visible: true }),
          sound('popup-open'),
          par(to({ alpha: [0, 1] }, 160), on(`ask_${i}`, to({ scale: [0.5, 1] }, 380, 'spring'))),
        ],
        default: [to({ alpha: 0 }, 140, 'in'), to({ visible: false })],
      },
    },
    fill('#180428', { alpha: 0.7 }),
    container(
      { id: `ask_${i}`, size: [640, 470], fit: 0.94 },
      sprite('ui/popup-purple', { size: full }),
      rays(560, tint, { y: -60, alpha: 0.5 }),
      sprite(`${assets}/${name}`, { y: -60, size: [220, 230], stretch: 'fit' }),
      text(question, 'title', { y: 92, size: [560, 56], fontSize: 38 }),
      captionButton(`back_${i}`, 'round_no', { at: 'bottom', x: -140, y: 30, size: [240, 84], colour: 'red', touchable: false }),
      captionButton(`confirm_${i}`, 'round_yes', { at: 'bottom', x: 140, y: 30, size: [240, 84], touchable: false }),
    ),
  );

const choice = container(
  {
    id: 'choice',
    acceptTouch: false,
    states: Object.fromEntries(
      monsters.flatMap((_, i) => [
        [`choice${i}`, [sound('button', 0.6), on(`spot_${i}`, to({ alpha: 0.9 }, 40), wait(90), to({ alpha: 0 }, 60))]],
        [
          `final_choice${i}`,
          [sound('level-up'), on(`spot_${i}`, repeat(3, to({ alpha: 1 }, 100), to({ alpha: 0.2 }, 120)), to({ alpha: 0 }, 120))],
        ],
      ]),
    ),
  },
  monsters.map((_, i) =>
    halo(420, '#fff6c0', {
      id: `spot_${i}`,
      x: (i - 1.5) * 292,
      y: 20,
      alpha: 0,
      blend: 'add',
      upright: { x: (i % 2 ? 1 : -1) * 172, y: i < 2 ? -190 : 236 },
    }),
  ),
);

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    {
      assets,
      opens: ['ring'],
      hero: `${assets}/imp`,
      tint: '#c89aff',
      ribbon: 'purple',
      more: [
        [...monsters, { name: 'tent', tint: '#ffd84a', question: 'round_shall_it_begin' }].map(dialog),
        helpSheet('rules', 'btn_close_rules', helpWords('round_monsters_help')),
      ],
    },
    soundState('sound_click', 'button'),
    container({
      id: 'sound_vo_click',
      size: [0, 0],
      states: Object.fromEntries(monsters.map((_, i) => [`play${i}`, sound(`${assets}/voice-${i}`)])),
    }),
    roundButton('btn_rules', 'help', { colour: 'blue', at: 'bottom left', x: 12, y: -18, size: 66, touchable: false, upright: { y: -70 } }),
    container({ id: 'ring' }, monsters.map(monster), choice),
    heading('round_monsters', { y: 4, size: [840, 74], fontSize: 56, upright: { y: 60, size: [680, 90] } }),
    halo(560, '#ffe46a', {
      id: 'glowBonus',
      at: 'bottom',
      y: 190,
      alpha: 0,
      acceptTouch: false,
      states: { show: forever(to({ alpha: 0.9 }, 500), to({ alpha: 0.5 }, 500)), hide: to({ alpha: 0 }, 160) },
    }),
    captionButton('btn_chance', 'round_by_chance', {
      at: 'bottom',
      x: -190,
      y: -10,
      size: [330, 88],
      colour: 'blue',
      touchable: false,
      upright: { y: -170, x: -174 },
      states: { up: to({ brightness: 1 }, 120), dis: to({ brightness: 0.5 }, 120) },
    }),
    captionButton('btn_start_feature', 'round_start_show', {
      at: 'bottom',
      x: 190,
      y: -10,
      size: [330, 88],
      touchable: false,
      upright: { y: -170, x: 174 },
      states: { up: forever(to({ brightness: 1, scale: 1.05 }, 420), to({ scale: 1 }, 420)), dis: to({ brightness: 0.5, scale: 1 }, 120) },
    }),
    counter({
      id: 'txt_total',
      caption: 'round_total',
      at: 'bottom right',
      x: 0,
      y: -10,
      width: 220,
      upright: { at: 'bottom', x: 0, y: -60 },
    }),
  ),
);
