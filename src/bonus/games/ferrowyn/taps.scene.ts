import {
  apart,
  button,
  container,
  forever,
  full,
  holder,
  type Look,
  looks,
  on,
  par,
  progress,
  raise,
  row,
  scene,
  sound,
  speaker,
  type SourceNode,
  sprite,
  type States,
  type Step,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { cover, floating, halo, progressBar, rays, withIcon } from '../../../framework/look/parts.ts';
import { card, themes } from '../../../framework/look/theme.ts';
import { beams, moment } from '../../look/moment.ts';
import { tilesOfSphere } from './model.ts';

const art = (name: string) => `ferrowyn_game_2_0/${name}`;
const premium = (name: string) => `ferrowyn_game_2_0_premium/${name}`;

/** One picture for lying screens and one for upright ones. */
export const ground = (picture: string): SourceNode =>
  container(
    {},
    sprite(picture, { size: [1600, 900], fit: 'cover', upright: { gone: true } }),
    sprite(`${picture}-high`, { size: [900, 1600], fit: 'cover', gone: true, upright: { gone: false } }),
  );

const idle = forever(to({ y: -5, scaleY: 1.015 }, 900, 'linear'), to({ y: 0, scaleY: 1 }, 900, 'linear'));
const roar: Step = [
  sound(art('roar')),
  on('lionFace', to({ picture: art('lion-roars') })),
  par(
    on('lionFace', to({ scale: [1.22, 1], y: [-12, 0] }, 420, 'spring')),
    on('lightning', to({ alpha: [0.9, 0] }, 420)),
    on('lionRays', to({ alpha: [0.9, 0], angle: [0, 20] }, 1100)),
  ),
  on('lionFace', to({ picture: art('lion') })),
];
const character = container(
  {
    id: 'character',
    at: 'top',
    y: 106,
    size: [460, 400],
    scale: 0.43,
    upright: { y: 190, scale: 0.86 },
    states: {
      idle_Freemium_repeat: on('lionFace', idle),
      idle_Premium_repeat: on('lionFace', idle),
      win_Freemium: roar,
      win_Premium: roar,
    },
    state: 'idle_Freemium_repeat',
  },
  sprite('fx/halo', { id: 'lightning', size: [2600, 1900], tint: '#e8d8ff', alpha: 0, blend: 'add' }),
  rays(900, '#fff0a0', { id: 'lionRays', alpha: 0 }),
  halo(520, '#ffb0e8', { alpha: 0.4 }),
  sprite(art('lion'), { id: 'lionFace' }),
);

/** A ball of glass behind six tiles. Taps break them. */
const sphere = (i: number, look: Look): SourceNode =>
  button(
    `sphere_${i}`,
    {
      size: [170, 170],
      states: {
        closed: on(`glass_${i}`, to({ scale: 1 })),
        open: [sound(art('freed')), on(`glass_${i}`, to({ scale: [1.35, 1] }, 460, 'spring'))],
      },
      ...look,
    },
    container(
      { id: `glass_${i}` },
      sprite(art('sphere')),
      container(
        { id: `craze_${i}`, at: 'bottom', y: 10, size: [124, 32], hidden: true },
        sprite('ui/badge-red', { size: full }),
        text('taps_craze', 'badge', { size: full, margin: 4 }),
      ),
    ),
    Array.from({ length: tilesOfSphere }, (_, tile) =>
      container(
        { angle: tile * 60 },
        sprite(art('tile'), {
          id: `tile_${i}_${tile}`,
          states: {
            whole: to({ y: 0, alpha: 0.86, scale: 1 }),
            broken: [sound(art('breaks')), par(to({ y: -90, scale: 0.6, angle: [0, 50] }, 420, 'linear'), to({ alpha: 0 }, 420, 'in'))],
            gone: to({ alpha: 0 }),
          },
        }),
      ),
    ),
    container(
      {
        id: `reward_${i}`,
        size: [92, 92],
        states: {
          transition: [
            par(to({ alpha: [0, 1] }, 160), to({ scale: [0.2, 2.1], angle: [i === 0 ? -200 : 200, 0] }, 520)),
            wait(360),
            to({ scale: 1 }, 380, 'spring'),
          ],
        },
      },
      holder(`sku_${i}`, { size: full }),
    ),
    container(
      {
        id: `tooltip_${i}`,
        at: 'top',
        y: -80,
        size: [320, 96],
        states: { show: to({ alpha: [0, 1], scale: [0.8, 1] }, 200, 'spring'), hide: to({ alpha: 0 }, 120) },
        alpha: 0,
      },
      card(themes.night, { edge: 'gold' }),
      row(
        { gap: 10, size: ['92%', 70], fit: 1 },
        text('', 'caption', { id: 'txt_left', fontSize: 32 }),
        text('', 'amount', { id: 'txt_tiles', fontSize: 40 }),
        text('', 'caption', { id: 'txt_right', fontSize: 32 }),
      ),
    ),
  );

const statue = (id: string, look: Look): SourceNode =>
  container(
    { size: [240, 260], scale: 0.84, ...look },
    looks({ id, size: [240, 260] }, { closed: sprite(art('statue')), open: sprite(art('statue-open')) }),
  );

const counter = (id: string, icon: string, look: Look): SourceNode =>
  container(
    { size: [250, 60], ...look },
    sprite('ui/field', { size: full }),
    withIcon(icon, 44, text('0', 'amount', { id, size: ['own', 56], fontSize: 36 })),
  );

/** Its own look when everything has been won, or one of the outer spheres. */
const jackpotStates: States = Object.fromEntries(
  ['WinJp', 'WinSKU0', 'WinSKU1', 'WinAllJp'].map((name, i) => [
    name,
    [raise('readyToUpdateJp'), par(to({ scale: [1.25 + i / 20, 1] }, 600, 'spring'), on('jackpotRays', to({ alpha: [1, 0.5] }, 600)))],
  ]),
);
const jackpotPanel = container(
  {
    id: 'jackpotPanel',
    at: 'top',
    y: 10,
    size: [430, 82],
    upright: { y: 58, scale: 1.12 },
    states: { default: on('jackpotRays', to({ alpha: 0 })), ...jackpotStates },
  },
  rays(620, '#ffe070', { id: 'jackpotRays', alpha: 0 }),
  card({ ...themes.ruby, light: '#f03c3c', dark: '#6c0828' }, { edge: 'gold' }),
  text('taps_jackpot', 'caption', { at: 'top', y: 4, size: ['90%', 28], fontSize: 23 }),
  text('', 'amount', { id: 'jackpotTxt', at: 'bottom', y: -8, size: ['90%', 46], fontSize: 42 }),
);

const atDrum: Look = { at: 'bottom', y: -58, size: [380, 380], scale: 0.76, upright: { y: -170, scale: 1 } };
const hitButton = container(
  { id: 'drum', ...atDrum },
  halo(560, '#ffd070', { alpha: 0.5 }),
  container(
    { id: 'drumHead', states: { rest: to({ scale: 1 }), hit: [to({ scale: 0.94 }, 40), to({ scale: 1 }, 130, 'spring')] } },
    button(
      'hitBtn',
      { size: [380, 380] },
      looks({ id: 'drumLook', size: full }, { Freemium: sprite(art('drum')), Premium: sprite(premium('drum')) }),
    ),
  ),
  container(
    {
      id: 'tapToStart',
      size: [270, 150],
      y: -6,
      states: {
        show: [to({ alpha: 1 }), forever(to({ scale: 1.08 }, 500, 'linear'), to({ scale: 1 }, 500, 'linear'))],
        hide: to({ alpha: 0 }, 160),
      },
    },
    [0, 1].map(() => halo(290, '#fff0d0', { alpha: 1 })), // or the sign on the drum would show between the letters
    text('taps_hit', 'title', { size: full, fontSize: 58, wrap: true }),
  ),
  text('', 'shout', { id: 'countTxt', size: [300, 180], fontSize: 150 }),
);

/** The time of the second round is wound up. */
const transitionTimer = container(
  {
    id: 'transitionTimer',
    size: [300, 300],
    alpha: 0,
    acceptTouch: false,
    states: {
      start: [
        sound(premium('winds')),
        par(to({ alpha: [0, 1] }, 160), to({ scale: [0.3, 1] }, 380, 'spring')),
        on('transitionClock', to({ angle: [0, 720] }, 900)),
        par(to({ alpha: 0 }, 260, 'in'), to({ scale: 1.6 }, 260, 'in')),
      ],
    },
  },
  rays(760, '#fff0a0'),
  halo(460, '#fff6b0'),
  sprite('ui/clock', { id: 'transitionClock', size: [240, 240] }),
);

const bowl = container(
  { id: 'bowl', at: 'bottom', y: 24, size: [480, 210], upright: { y: -60, scale: 0.9 } },
  progress('bowlProgress', art('hoard'), { at: 'bottom', y: -84, size: [430, 200], toward: 'up' }),
  sprite(art('bowl'), { at: 'bottom', size: [480, 150] }),
);

const finalPopup = container(
  {
    id: 'finalPopup',
    hidden: true,
    acceptTouch: true,
    states: {
      show: [to({ visible: true, alpha: [0, 1] }, 160), par(on('finalCard', to({ scale: [0.6, 1] }, 360, 'spring')), sound('big-win'))],
      hide: [to({ alpha: 0 }, 160), to({ visible: false })],
    },
  },
  cover('#4c0624'),
  beams('#ff8a3a', 0.6),
  container(
    { id: 'finalCard', ...moment.page },
    container(moment.hero, halo(420, '#ffb0e8', { alpha: 0.5 }), sprite(art('lion'), { size: [270, 235], ...floating(6) })),
    text('', 'title', { id: 'finalTxt', ...moment.subtitle, y: 4 }),
    container(
      { y: 86, size: [620, 92], upright: { y: 200, scale: 1.05 } },
      sprite('ui/field', { size: full }),
      withIcon('ui/coin', 78, text('', 'amount', { id: 'finalCoinsTxt', size: ['own', 96], fontSize: 72 })),
    ),
    container(
      { id: 'basket', y: 170, size: [260, 60], upright: { y: 370, scale: 1.8 } },
      withIcon('ui/gem', 50, text('', 'amount', { id: 'finalGemsTxt', size: ['own', 56], fontSize: 44 })),
    ),
    captionButton('finishBtn', 'kit_collect', { textId: 'finishBtnTxt', ...moment.button, touchable: true }),
  ),
);

const game = container(
  {
    id: 'main',
    states: {
      Intro: [
        sound(art('begins')),
        par(
          on('character', to({ alpha: [0, 1] }, 300)),
          apart(120, ...[0, 2, 1].map((i) => on(`sphere_${i}`, to({ alpha: [0, 1] }, 220))), on('drum', to({ alpha: [0, 1] }, 260))),
        ),
      ],
      finish: [wait(300), raise('ReadyFoRevards'), wait(700), raise('showCongratulationPopups')],
      transition: [on('flash', to({ alpha: [1, 0] }, 900)), wait(200)],
      restored: on('tapToStart', to({ alpha: 0 })),
    },
  },
  speaker('freemium_background', art('music'), { loop: true, category: 'music' }),
  speaker('premium_background', premium('music'), { loop: true, category: 'music' }),
  looks({ id: 'ground' }, { Freemium: ground(art('temple')), Premium: ground(premium('festival')) }),
  holder('girlsHolder', { size: [1240, 700], upright: { size: [700, 1200] } }),
  container(
    { size: [1280, 720], fit: 1, narrow: { size: [1000, 720] }, upright: { at: 'bottom', size: [720, '92%'], minSize: [720, 1280] } },
    character,
    statue('statueLeft', { at: 'bottom', x: -316, y: 4, upright: { x: -284, y: -60, scale: 0.6 } }),
    statue('statueRight', { at: 'bottom', x: 316, y: 4, upright: { x: 284, y: -60, scale: 0.6 } }),
    sphere(0, { at: 'left', x: 40, y: -70, narrow: { x: 0 }, upright: { x: 14, y: -115 } }),
    sphere(2, { at: 'right', x: -40, y: -70, narrow: { x: 0 }, upright: { x: -14, y: -115 } }),
    hitButton,
    sphere(1, { y: -23, scale: 0.64, upright: { y: -10, scale: 1 } }),
    bowl,
    holder('winsHolder', { ...atDrum, order: 30 }),
    jackpotPanel,
    container(
      { id: 'timer', at: 'top left', x: 24, y: 20, size: [250, 82], upright: { x: 10, y: 174, scale: 0.74 }, hidden: true },
      sprite('ui/field', { size: full }),
      sprite('ui/clock', { at: 'left', x: 4, size: [70, 70] }),
      text('', 'title', { id: 'timerTxt', x: 34, y: -8, size: [140, 52], fontSize: 46 }),
      progressBar('timerProgress', { at: 'bottom', x: 32, y: -10, size: [150, 14], colour: 'gold' }),
    ),
    counter('coinsTxt', 'ui/coin', {
      at: 'bottom left',
      x: 12,
      y: -24,
      scale: 0.84,
      narrow: { x: 8, y: -250, scale: 0.9 },
      upright: { at: 'left', x: 20, y: 27, scale: 0.9 },
    }),
    counter('gemsTxt', 'ui/gem', {
      at: 'bottom right',
      x: -12,
      y: -24,
      scale: 0.84,
      narrow: { x: -8, y: -250, scale: 0.9 },
      upright: { at: 'right', x: -20, y: 27, scale: 0.9 },
    }),
    roundButton('infoBtn', 'info', { at: 'top right', x: -22, y: 22, size: 62, upright: { y: 190 } }),
    text('', 'label', {
      id: 'promoTxt',
      at: 'top left',
      x: 24,
      y: 6,
      size: [370, 56],
      wrap: true,
      fontSize: 24,
      narrow: { x: 8, size: [260, 56] },
      upright: { at: 'top', x: 0, y: 0, size: [480, 62] },
      hidden: true,
    }),
  ),
  sprite('fx/halo', { id: 'flash', size: [2600, 2000], tint: '#fff0c0', alpha: 0 }),
  transitionTimer,
  finalPopup,
);

/** To the left and to the right in turn, so that quick taps stay legible. */
const rising = (x: number): Step =>
  par(to({ y: [0, -230] }, 760, 'linear'), to({ x: [0, x] }, 260), [
    to({ scale: [0.6, 1] }, 160, 'spring'),
    wait(280),
    to({ alpha: 0 }, 320, 'in'),
  ]);

/** What a tap has brought flies up from the drum. */
const tapWin = container(
  {
    size: [240, 60],
    states: { left: rising(-200), right: rising(200) },
  },
  looks(
    { id: 'kind' },
    Object.fromEntries(
      [
        ['COINS', 'ui/coin'],
        ['GEMS', 'ui/gem'],
      ].map(([name, icon]) => [name, withIcon(icon!, 44, text('', 'amount', { id: `txt_${name}`, size: ['own', 50], fontSize: 40 }))]),
    ),
  ),
);

export default [
  scene('TappingGame/Ferrowyn/MiniGame/scene@.object', game),
  scene('TappingGame/Ferrowyn/MiniGame/sceneTapWin.object', tapWin),
];
