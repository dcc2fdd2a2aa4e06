import {
  button,
  container,
  forever,
  full,
  on,
  par,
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
import { coinShower } from '../../../framework/look/particles.ts';
import { floating, halo, rays } from '../../../framework/look/parts.ts';
import { heading, roundStage } from '../look.ts';
import { pads } from './pond.ts';

const assets = 'RoundFrogs';
const jackpots = ['grand', 'major', 'minor', 'mini'];
const faces = ['coins', 'gold', ...jackpots.map((_, i) => `jackpot_${i}`)];

const show = (face: string) => [visible('bud', false), ...visibleOnly(faces, face)];
const leaps = (face: string, name: string) => [
  sound(`${assets}/${name}`),
  ...show(face),
  on(face, to({ y: [60, -34], scaleY: [0.5, 1.15] }, 240), to({ y: 0, scaleY: 1 }, 320, 'spring')),
];
const dims = (face: string) => [...show(face), to({ brightness: 0.55 }, 300)];

const states: States = {
  coins: leaps('coins', 'croak'),
  static_coins: show('coins'),
  dimm_coins: dims('coins'),
  gold_transition: leaps('gold', 'gold'),
  gold_win: [...leaps('gold', 'gold'), wait(200)],
  gold_with_jackpot: on('gold', to({ scale: 1.25 }, 160), to({ scale: 1 }, 260, 'spring')),
  static_gold: show('gold'),
  dimm_gold: dims('gold'),
  ...Object.fromEntries(
    jackpots.flatMap((_, i) => [
      [`jackpot_${i}`, [...leaps(`jackpot_${i}`, 'jackpot'), wait(300)]],
      [`static_jackpot_${i}`, show(`jackpot_${i}`)],
      [`dimm_jackpot_${i}`, dims(`jackpot_${i}`)],
    ]),
  ),
};
const ripple = (id: string, tint: string): SourceNode =>
  sprite('fx/halo', {
    id,
    size: [250, 150],
    tint,
    alpha: 0,
    blend: 'add',
    states: { default: to({ alpha: 0 }), show: [to({ scale: [0.3, 1], alpha: [0.95, 0.7] }, 240), to({ alpha: 0, scale: 1.3 }, 260)] },
  });

const pad = (i: number): SourceNode => {
  const { along, across } = pads[i]!;
  return button(
    `item_${i}`,
    {
      size: [168, 148],
      touchable: false,
      x: along * 190,
      y: across * 158,
      upright: { x: across * 212, y: along * 170 },
      states,
    },
    ripple('splash', '#bff4ff'),
    container(
      {
        states: {
          drift: [wait((i * 410) % 2000), forever(to({ angle: 3, y: 3 }, 1400, 'linear'), to({ angle: -3, y: -2 }, 1500, 'linear'))],
        },
        state: 'drift',
      },
      sprite(`${assets}/pad`, { size: [160, 110], y: 24 }),
      sprite(`${assets}/bud`, { id: 'bud', size: [76, 76], y: -4 }),
    ),
    ripple('gold_jump', '#ffd84a'),
    ripple('green_jump', '#9aff6a'),
    container({ id: 'coins', hidden: true }, sprite(`${assets}/frog`, { size: [104, 104], y: -10 })),
    container({ id: 'gold', hidden: true }, halo(170, '#ffd84a'), sprite(`${assets}/frog-golden`, { size: [112, 112], y: -12 })),
    jackpots.map((name, j) =>
      container({ id: `jackpot_${j}`, hidden: true }, halo(180, '#ffffff'), sprite(`${assets}/${name}`, { size: [124, 124], y: -12 })),
    ),
    text('', 'amount', { id: 'txt_win', at: 'bottom', y: -2, size: [160, 46], fontSize: 38 }),
    container({ id: `pin_${i}`, size: [10, 10], y: -10 }),
  );
};

/** It only counts the time until something else begins. */
const timer = (id: string, ms: number) => container({ id, size: [0, 0], states: { default: to({ alpha: 1 }), play: wait(ms) } });

const jackpotPopup = (jackpot: number) => {
  const [ground, light] = [
    ['#3a0410', '#ff7a5a'],
    ['#22063c', '#d48aff'],
    ['#04183c', '#6ac0ff'],
    ['#042c14', '#8aff7a'],
  ][jackpot] as [string, string];
  return scene(
    `${assets}/bonus/win/jackpot${jackpot}/scene.object`,
    container(
      {
        alpha: 0,
        states: {
          show: [
            sound('big-win'),
            par(to({ alpha: [0, 1] }, 160), on('medal', to({ scale: [0.1, 1], angle: [-160, 0] }, 640, 'spring'))),
            wait(1500),
          ],
          default: to({ alpha: 0 }, 220),
        },
      },
      sprite('fx/halo', { size: [2600, 1800], tint: ground, alpha: 0.95 }),
      rays(1500, light, { alpha: 0.7 }),
      coinShower(24),
      container(
        { size: [640, 520], fit: 0.95 },
        container({ id: 'medal', at: 'top', size: [330, 330] }, halo(520, light), sprite(`${assets}/${jackpots[jackpot]}`, { size: full })),
        text('0', 'amount', { id: 'txt_totalWin', at: 'bottom', y: -20, size: [640, 120], fontSize: 108 }),
      ),
    ),
  );
};

export default [
  scene(
    `${assets}/scene@.object`,
    roundStage(
      { assets, opens: ['pond', 'picker_counter'], isShared: true, hero: `${assets}/frog-golden`, tint: '#9aff7a', ribbon: 'blue' },
      [timer('green_timer', 160), timer('gold_timer', 260), timer('gold_jackpot_timer', 420)],
      heading('round_frogs', {
        size: [560, 90],
        narrow: { y: 30 },
        upright: { y: 74, size: [680, 90] },
      }),
      container(
        { id: 'pond', y: 46, scale: 1.1, narrow: { y: 60, scale: 1.25 }, upright: { y: 20 } },
        pads.map((_, i) => pad(i)),
        Array.from({ length: 6 }, (_, i) =>
          sprite(`${assets}/drop`, {
            id: `fly_${i}`,
            size: [54, 54],
            alpha: 0,
            acceptTouch: false,
            states: { default: to({ alpha: 0 }, 80), fly: to({ alpha: 1, scale: [0.4, 1] }, 140) },
          }),
        ),
      ),
      // While the player may choose, a dragonfly shows them where they could.
      container(
        {
          id: 'game_timer',
          acceptTouch: false,
          states: {
            default: on('dragonfly', to({ alpha: 0 }, 160)),
            play: on(
              'dragonfly',
              to({ alpha: 0 }),
              wait(4500),
              forever(
                to({ x: [-700, -160], y: [-120, 40], alpha: 1 }, 1300),
                wait(700),
                to({ x: 240, y: -60 }, 900),
                wait(600),
                to({ x: 760, y: -260 }, 1100, 'in'),
                wait(5200),
              ),
            ),
          },
        },
        sprite(`${assets}/dragonfly`, { id: 'dragonfly', size: [88, 88], alpha: 0 }),
      ),
      container(
        {
          id: 'picker_counter',
          at: 'top right',
          x: -6,
          y: 8,
          size: [300, 92],
          upright: { at: 'bottom', x: 0, y: -80, scale: 1.2 },
          states: {
            pick: [to({ scale: 1.1 }, 90), to({ scale: 1 }, 220, 'spring')],
            last_pick: [on('txt_picks', to({ tint: '#ff8a7a' })), forever(to({ scale: 1.07 }, 360), to({ scale: 1 }, 360))],
            completed: [sound('level-up'), to({ scale: 1.16, brightness: 1.3 }, 160), to({ scale: 1, brightness: 1 }, 260)],
          },
        },
        sprite('ui/panel-teal', { size: full }),
        sprite(`${assets}/frog`, { at: 'left', x: 4, size: [84, 84], ...floating(4, 1500) }),
        text('round_picks', 'caption', { x: 34, y: -20, size: [180, 28], fontSize: 23 }),
        text('', 'amount', { id: 'txt_picks', x: 34, y: 14, size: [160, 46], fontSize: 44 }),
      ),
    ),
  ),
  ...jackpots.map((_, i) => jackpotPopup(i)),
];
