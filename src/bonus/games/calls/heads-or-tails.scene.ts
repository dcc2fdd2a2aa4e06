import {
  button,
  container,
  full,
  par,
  repeat,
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
import { roundButton } from '../../../framework/look/buttons.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { finale, helpSheet, helpWords, soundState, startPopup, tallSafeRoom, world } from '../../look/parts.ts';

const assets = 'BonusClover';

const place = (i: number) => ({
  x: (i - 3.5) * 146,
  y: 20,
  narrow: { x: (i - 3.5) * 112, scale: 0.78 },
  upright: { x: ((i % 4) - 1.5) * 160, y: i < 4 ? -32 : 132, scale: 1.08 },
});

const coin = (i: number): SourceNode => {
  const shows = (side: 'head' | 'tail') => [visible('head', side === 'head'), visible('tail', side === 'tail')];
  const tossed = (side: 'head' | 'tail') => [
    wait(i * 45),
    sound('coin'),
    par([to({ y: -150 }, 300), to({ y: 0 }, 300, 'in')], repeat(4, to({ scaleY: 0.08 }, 75, 'linear'), to({ scaleY: 1 }, 75, 'linear'))),
    shows(side),
    to({ scaleY: [0.8, 1] }, 200, 'spring'),
  ];
  return container(
    {
      id: `coin_${i}`,
      size: [138, 138],
      ...place(i),
      states: {
        intro: [wait(i * 70), to({ y: [-420, 0] }, 460, 'out'), sound('coin')],
        head: shows('head'),
        tail: shows('tail'),
        toss_head: tossed('head'),
        toss_tail: tossed('tail'),
        disappear_head: [shows('head'), to({ alpha: 0 }, 120)],
        disappear_tail: [shows('tail'), to({ alpha: 0 }, 120)],
        gone: to({ alpha: 0 }),
      },
      state: 'head',
    },
    sprite(`${assets}/head`, { id: 'head', size: full }),
    sprite(`${assets}/tail`, { id: 'tail', size: full, hidden: true }),
  );
};
const icon = (i: number): SourceNode =>
  container(
    {
      id: `icon_${i}`,
      size: [100, 100],
      ...place(i),
      states: { default: to({ alpha: 0 }), fly: [to({ alpha: 1 }), to({ scale: [1.2, 0.6] }, 460)] },
      state: 'default',
    },
    halo(170, '#fff08a'),
    sprite('ui/coin', { size: full }),
  );

/** What each counted coin of the round brings, and how many there were. */
const multiplier = (i: number): SourceNode =>
  container(
    {
      id: `multiplayer_${i}`,
      size: [236, 132],
      states: {
        default: to({ brightness: 1, scale: 1, alpha: 1 }),
        animation: repeat(Infinity, to({ scale: 1.04, brightness: 1.2 }, 420), to({ scale: 1, brightness: 1 }, 420)),
        bright: to({ brightness: 1.15, scale: 1 }, 160),
        dark: to({ brightness: 0.45, scale: 0.94 }, 220),
      },
    },
    sprite('ui/panel-gold', { size: full }),
    text('', 'label', { id: 'txt', at: 'top', y: 10, size: [200, 50], fontSize: 42 }),
    text('calls_each', 'label-small', { y: 7, size: [200, 28], fontSize: 23 }),
    container({ id: `multiplayer_pin_${i}`, y: 40, size: [2, 2] }),
    container(
      {
        id: `multiplayer_1_${i}`,
        at: 'bottom',
        y: 28,
        size: [84, 58],
        alpha: 0,
        states: { collecting: [to({ alpha: 1 }), to({ scale: [0.3, 1] }, 320, 'spring')] },
      },
      sprite('ui/badge-green', { size: full }),
      text('', 'label', { id: `tallyCoins_${i}`, size: [70, 50], fontSize: 40 }),
    ),
  );

const side = (id: string, picture: string, caption: string): SourceNode =>
  button(
    id,
    {
      size: [250, 116],
      touchable: false,
      states: {
        up: to({ brightness: 1, scale: 1 }, 120),
        intro_static: to({ brightness: 0.6, scale: 1 }, 120),
        lock: [to({ brightness: 1.25, scale: 1.08 }, 160, 'spring')],
      },
    },
    sprite('ui/button-green-large', { size: full }),
    sprite(`${assets}/${picture}`, { at: 'left', x: 10, y: -4, size: [92, 92] }),
    text(caption, 'button', { at: 'right', x: -14, y: -4, size: [140, 60], fontSize: 38 }),
  );

export default scene(
  `${assets}/scene@.object`,
  container(
    { id: 'game', states: { play: to({ alpha: [0, 1] }, 220), default: to({ alpha: 1 }) } },
    world(assets),
    sprite(`${assets}/rainbow`, {
      at: 'bottom',
      size: [1180, 560],
      alpha: 0.5,
      narrow: { size: [940, 560] },
      upright: { size: [680, 850] }, // its top lies behind the coins
    }),
    sprite(`${assets}/pot`, { at: 'bottom', x: 520, y: -2, size: [180, 180], narrow: { x: 382 }, upright: { gone: true } }),
    soundState('sound_win', 'coins'),
    soundState('sound_flying', 'level-up'),
    container(
      tallSafeRoom,
      row(
        {
          at: 'top',
          y: 24,
          gap: 26,
          size: ['own', 'own'],
          narrow: { x: 42, scale: 0.8 },
          upright: { flow: 'down', columns: 2, y: 170, gap: 44, scale: 1.15 },
        },
        range(4).map(multiplier),
      ),
      sprite('ui/panel-purple', { y: 20, size: [1204, 172], narrow: { size: [920, 140] }, upright: { y: 50, size: [672, 352] } }),
      // Where a coin has been counted, its hollow stays.
      range(8).map((i) => sprite(`${assets}/head`, { ...place(i), size: [138, 138], brightness: 0, alpha: 0.42 })),
      range(8).map(coin),
      range(8).map(icon),
      container(
        { at: 'bottom', y: -148, size: [300, 64], upright: { y: -260 } },
        sprite('ui/panel-purple', { size: full }),
        row(
          { gap: 10, size: ['own', 44] },
          text('calls_bet', 'caption', { size: [110, 28], fontSize: 23 }),
          text('', 'amount', { id: 'prize', size: [140, 44], fontSize: 36 }),
        ),
      ),
      row(
        { at: 'bottom', y: -14, gap: 26, size: ['own', 'own'], upright: { y: -90, scale: 1.15 } },
        side('btn_heads', 'head', 'calls_heads'),
        side('btn_tails', 'tail', 'calls_tails'),
      ),
      roundButton('btn_info', 'help', {
        colour: 'blue',
        at: 'top left',
        x: 14,
        y: 16,
        size: 64,
        touchable: false,
        states: { up: to({ alpha: 1 }), hide: to({ alpha: 0 }, 100) },
      }),
    ),
    helpSheet('help_pages', 'btn_closeInfo', helpWords('calls_help', [`${assets}/head`, `${assets}/tail`])),
    startPopup(
      { assets, title: 'calls_title', hint: 'calls_start_hint', ground: '#0a3020', tint: '#c8ff6a' },
      sprite(`${assets}/head`, { x: -120, y: -20, size: [240, 240], ...floating(10, 2400), upright: { x: -78, y: -52, scale: 0.76 } }),
      sprite(`${assets}/tail`, { x: 120, y: 14, size: [240, 240], ...floating(10, 3000), upright: { x: 78, y: 52, scale: 0.76 } }),
    ),
    finale({ hero: `${assets}/pot`, tint: '#c8ff6a', ribbon: 'gold' }),
  ),
);
