import {
  button,
  container,
  forever,
  full,
  looks,
  on,
  par,
  repeat,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { greysOut, type Look, onlyWithRoom, plaque, small, spinsWord } from '../../machine/look/parts.ts';
import { coinsWon, gift } from '../../machine/look/popups.ts';
import { range } from '../../runtime/numbers.ts';
import { envelope, envelopeScene, sayings } from './envelope.ts';
import { fortuneButton, framePath } from './fortune-mode.ts';
import { counter } from './free-spins-counter.ts';

const swaying = (i: number) =>
  ({ states: { sway: [wait(i * 220), forever(to({ angle: 7 }, 900), to({ angle: -7 }, 900))] }, state: 'sway', pivot: 'top' }) as const;

/** A golden edge round the reels, from whose corners lanterns hang. */
const frame = (theme: string): SourceNode =>
  container(
    {
      size: full,
      alpha: 0,
      states: {
        show: [sound('win-3'), par(to({ alpha: 1 }, 260), on('edge', to({ scale: [1.08, 1] }, 420, 'spring')))],
        hide: to({ alpha: 0 }, 260),
      },
    },
    container({ id: 'timer_iconsReplace', size: [0, 0], states: { play: wait(240) } }),
    container({ id: 'edge' }, glowingFrame('#ffd04a', { margin: -12 }), glowingFrame('#ff5a3a', { margin: -22, alpha: 0.6 })),
    [-1, 1].map((side, i) =>
      sprite(`${theme}/lantern`, {
        at: side < 0 ? 'top left' : 'top right',
        x: side * 44,
        y: -26,
        size: [62, 84],
        upright: { x: side * 8, y: -60 },
        ...swaying(i),
      }),
    ),
  );

const fortuneSwitch = (theme: string): SourceNode =>
  button(
    fortuneButton,
    {
      size: [168, 148],
      narrow: small,
      upright: { size: [200, 112] },
      states: [
        { offered: to({ visible: true }), gone: to({ visible: false }) },
        greysOut(),
        {
          off: [on('lamp', to({ tint: '#c4b4c0' }, 200)), on('glow', to({ alpha: 0 }, 200)), on('lit', to({ alpha: 0 }, 160))],
          on: [
            sound('level-up', 0.6),
            on('lamp', to({ tint: '#ffffff', scale: [1.4, 1] }, 380, 'spring')),
            on('glow', to({ alpha: 0.9 }, 240)),
            on('lit', to({ alpha: 1 }, 160)),
          ],
        },
      ],
      state: 'off',
    },
    sprite(`${theme}/panel`, { size: full }),
    text('machine_fortune_mode', 'caption', { at: 'top', y: 12, size: [146, 24], fontSize: 20, ...onlyWithRoom }),
    halo(170, '#ffb02e', { id: 'glow', y: -8, alpha: 0, upright: { x: -56, y: 0 } }),
    sprite(`${theme}/lantern`, { id: 'lamp', y: -8, size: [56, 76], narrow: { y: -14, scale: 0.8 }, upright: { x: -56, y: 0, scale: 1 } }),
    container(
      {
        at: 'bottom',
        y: -10,
        size: [146, 34],
        narrow: { y: -6, size: [92, 30] },
        upright: { at: 'right', x: -10, y: 0, size: [112, 44] },
      },
      sprite('ui/button-gold-small', { size: full }),
      sprite('ui/button-green-small', { id: 'lit', size: full, alpha: 0 }),
      text('machine_fortune_lines', 'button-gold', { size: full, margin: [8, 1, 8, 4], fontSize: 21 }),
    ),
  );

const envelopes = (theme: string): SourceNode =>
  container(
    {
      id: envelope,
      size: [150, 150],
      narrow: small,
      upright: { size: [130, 112] },
      states: {
        default: on('paper', to({ angle: 0, scale: 1 })),
        grow: [sound('coin', 0.6), on('paper', to({ scale: [1.16, 1] }, 260, 'spring'))],
        ready: [
          sound('scatter-3'),
          par(
            on('paper', repeat(4, to({ angle: 8 }, 60), to({ angle: -8 }, 60)), to({ scale: 1.3, angle: 0 }, 200)),
            flare(700),
            burst(130, 700),
          ),
        ],
      },
    },
    sprite(`${theme}/panel`, { size: full }),
    flash('#ff9a6a'),
    sprite(`${theme}/envelope`, { id: 'paper', y: -18, size: [84, 100], narrow: { y: -14, scale: 0.7 }, upright: { y: -12, scale: 0.76 } }),
    text('', 'amount', {
      id: 'value',
      at: 'bottom',
      y: -10,
      size: [130, 34],
      fontSize: 28,
      narrow: { y: -4, scale: 0.84 },
      upright: { y: -4, scale: 1 },
    }),
    sparks,
  );

export const look: Look = (theme) => ({
  around: {
    left: envelopes(theme),
    right: fortuneSwitch(theme),
    reels: [
      container({ id: 'feature_holder', size: full }),
      plaque(
        counter,
        320,
        'ui/meter-red',
        spinsWord({ id: 'txt_freeSpins', at: 'left', x: 20, size: [180, 36] }),
        text('', 'amount', { id: 'txt_freeSpinsCount', at: 'right', x: -18, size: [100, 40], fontSize: 34 }),
      ),
    ],
  },
  scenes: {
    [framePath]: frame(theme),
    [envelopeScene]: gift(
      theme,
      'machine_envelope',
      rays(420, '#ff8a5a', { y: -90, alpha: 0.4, order: -1 }),
      container(
        {
          id: 'inside',
          size: full,
          states: {
            money: [visible('money'), on('advice', to({ y: 0, scale: 1 }))],
            saying: [visible('money', false), on('advice', to({ y: -130, scale: 1.1 }))],
          },
        },
        container(
          { id: 'money', size: full },
          coinsWon([-1, 1].map((side) => sprite(`${theme}/envelope`, { x: 222 * side, y: -124, size: [104, 124], angle: 9 * side }))),
        ),
        container(
          { id: 'advice', at: 'bottom', y: -22, size: [570, 50] },
          sprite('ui/panel-purple', { size: full }),
          looks(
            { id: 'saying', margin: [18, 6, 18, 8] },
            Object.fromEntries(
              range(sayings).map((i) => [`saying_${i}`, text(`machine_saying_${i}`, 'body', { size: full, fontSize: 25 })]),
            ),
          ),
        ),
      ),
    ),
  },
});
