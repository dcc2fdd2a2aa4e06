import {
  button,
  clip,
  container,
  fill,
  forever,
  full,
  on,
  par,
  repeat,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { type Look, whileWaiting, withAnticipatorLayers } from '../../machine/look/parts.ts';
import { speakers } from '../../machine/look/sounds.ts';
import { range } from '../../runtime/numbers.ts';
import { gondolas, oversizeWedgeType, powerUpTypes, wedgeIdleAnimation, type WedgeType } from './gondolas.ts';

const radius = 170;
const paints: Readonly<Record<WedgeType, string>> = {
  COINS: 'coins',
  POWER_UP: 'power',
  FREE_SPINS: 'spins',
  MINI: 'mini',
  MINOR: 'minor',
  MAJOR: 'major',
  GRAND: 'grand',
};

/** They hang on the rim, the first one on the right. */
function gondola(theme: string, n: number): SourceNode {
  const angle = (2 * Math.PI * n) / gondolas;
  const holds = (type: WedgeType) => {
    const hasSign = /^M|^GRAND/.test(type);
    return [
      on('cabin', to({ picture: `${theme}/gondola-${paints[type]}`, scale: oversizeWedgeType.includes(type) ? 1.24 : 1 })),
      on('sign', to({ visible: hasSign, picture: `symbols/${hasSign ? type.toLowerCase() : 'mini'}` })),
      visible('idle_multiplier', powerUpTypes.includes(type)),
    ];
  };
  return container(
    {
      id: `item_${n}`,
      x: radius * Math.cos(angle),
      y: radius * Math.sin(angle),
      size: [90, 90],
      states: [
        Object.fromEntries(Object.entries(wedgeIdleAnimation).map(([type, state]) => [state, holds(type as WedgeType)])),
        {
          win: [
            sound('win-3'),
            par(on('cabin', repeat(3, to({ scale: 1.5 }, 150), to({ scale: 1.15 }, 170))), flare(900), burst(110, 800)),
          ],
        },
      ],
      state: wedgeIdleAnimation.COINS,
    },
    halo(150, '#fff0a0', { alpha: 0.3 }),
    sprite(`${theme}/gondola-coins`, { id: 'cabin', size: [90, 90] }),
    sprite('symbols/mini', { id: 'sign', y: 18, size: [74, 66], hidden: true }),
    text('', 'label', { id: 'value', y: 19, size: [80, 36], fontSize: 31 }),
    container(
      {
        id: 'idle_multiplier',
        x: 30,
        y: -24,
        hidden: true,
        states: { static_x2: to({ scale: 1 }), idle: forever(to({ scale: 1.2 }, 420), to({ scale: 1 }, 420)) },
      },
      sprite('ui/burst-red', { size: [46, 46] }),
      text('×2', 'label', { size: [40, 28], fontSize: 24 }),
    ),
    flash(),
    sparks,
  );
}

const plate = (theme: string, id: string, caption: string, look: SourceNode, place: Parameters<typeof container>[0]): SourceNode =>
  container(
    { id, size: [150, 96], ...place },
    sprite(`${theme}/panel`, { size: full }),
    text(caption, 'caption', { at: 'top', y: 12, size: [126, 24], fontSize: 21 }),
    look,
  );

const corner = (right: number, down: number) => ({ x: 306 * right, y: 138 * down, upright: { x: 262 * right, y: 164 * down } });

/** Where the reels have been, the wheel stands before the lights of the fair. Its hub is the button that turns it. */
const ferrisWheel = (theme: string): SourceNode =>
  container(
    {
      id: 'reel_area',
      hidden: true,
      states: {
        anim: [
          to({ visible: true }),
          sound('big-win'),
          par(on('night', to({ alpha: [0, 1] }, 260)), on('wheelMain', to({ scale: [0.3, 1], alpha: [0, 1] }, 620, 'spring'))),
        ],
        revert: [par(on('wheelMain', to({ scale: 0.3, alpha: 0 }, 420, 'in')), on('night', to({ alpha: 0 }, 460))), to({ visible: false })],
      },
    },
    clip(
      { id: 'night', size: full, margin: -2 },
      sprite(`${theme}/background`, { fit: 'cover', tint: '#8a6ad0' }),
      fill('#1a0a44', { size: full, alpha: 0.45 }),
      rays(1300, '#c89aff', { alpha: 0.5 }),
      halo(760, '#ff9ae0', { alpha: 0.5 }),
    ),
    container(
      { id: 'wheelMain' },
      sprite(`${theme}/legs`, { y: 96, size: [330, 224] }),
      container(
        {
          id: 'wheel',
          size: [440, 440],
          states: { reset: [sound('spin'), to({ angle: -360 }, 700), to({ angle: 0 }), sound('win-2'), flare(600)] },
        },
        sprite(`${theme}/wheel`, { size: [430, 430] }),
        range(gondolas).map((n) => gondola(theme, n)),
        flash('#d8a8ff'),
      ),
      sprite('ui/pointer', { y: -214, scale: 0.8 }),
      button(
        'progress_btn',
        {
          size: [148, 148],
          states: {
            default: on('push', to({ scale: 1 }, 160)),
            press: [sound('spin'), on('push', to({ scale: 0.86 }, 110), to({ scale: 1 }, 240, 'spring'))],
          },
        },
        container(
          { id: 'push' },
          sprite('ui/spin-green', { size: full }),
          text('machine_spin', 'button-gold', { size: ['74%', 56], fontSize: 44 }),
        ),
      ),
      text('machine_touch_to_spin', 'shout', {
        id: 'touch_to_spin',
        ...corner(-1, 1),
        size: [176, 110],
        upright: { x: -252, y: 166, size: [156, 100] },
        fontSize: 42,
        wrap: true,
        states: {
          default: [to({ alpha: 1 }), forever(to({ scale: 1.1 }, 460), to({ scale: 1 }, 460))],
          touched: [to({ scale: 1 }), to({ alpha: 0 }, 160)],
        },
      }),
      plate(theme, 'spins_counter', 'machine_wheel_spins', text('', 'amount', { id: 'value', y: 14, size: [120, 52], fontSize: 48 }), {
        ...corner(-1, -1),
        states: { show: to({ alpha: 1 }), hide: to({ alpha: 0 }, 200) },
      }),
      plate(
        theme,
        'wheel_win',
        'machine_win',
        text('', 'amount', { id: 'txt_wheelWin', y: 14, size: [132, 46], fontSize: 38 }),
        corner(1, -1),
      ),
      container(
        {
          id: 'booster',
          ...corner(1, 1),
          alpha: 0,
          states: {
            default: to({ alpha: 0 }, 200),
            show: [sound('level-up'), par(to({ alpha: 1, scale: [3, 1] }, 420, 'spring'), on('glow', to({ alpha: [1, 0.5] }, 700)))],
          },
        },
        halo(260, '#ffe46a', { id: 'glow' }),
        sprite(`symbols/${theme}-golden-ticket`, { size: [124, 124] }),
        text('×2', 'shout', { y: 34, size: [130, 70], fontSize: 62 }),
      ),
    ),
  );

const waitingReel = (id: number, tint: string): SourceNode =>
  container(
    { id: `lights_${id}`, size: full, alpha: 0, states: whileWaiting },
    sprite('fx/halo', { size: ['150%', '120%'], tint, alpha: 0.5, blend: 'add' }),
    glowingFrame(tint, { margin: -4 }),
  );

export const look: Look = (theme) => ({
  around: {
    inside: withAnticipatorLayers,
    reels: [
      ferrisWheel(theme),
      container(
        { id: 'wheel_sound', size: [0, 0] },
        speakers({ wheel_music: `${theme}/organ-loop`, wheel_spin: 'reels-loop', wheel_stop: `${theme}/bell-stop` }),
      ),
    ],
  },
  scenes: { 'slot/anticipators/reel.object': container({ size: full }, waitingReel(0, '#ff9ae0'), waitingReel(1, '#ffe46a')) },
});
