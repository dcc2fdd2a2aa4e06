import { container, forever, full, on, par, repeat, row, sound, sprite, text, to, visible, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { emblem } from '../../machine/kit/jackpots.look.ts';
import { tiersOf } from '../../machine/kit/jackpots.ts';
import { type Look, onlyWithRoom, small } from '../../machine/look/parts.ts';
import { hint, wonFreeSpins } from '../../machine/look/popups.ts';
import { indicator } from './repeat-win-panel.ts';
import { coinScene, splash } from './scatter-pay.ts';

const value = (symbol: string, id: string) =>
  row(
    { gap: 6, size: ['own', 54] },
    sprite(`symbols/${symbol}`, { size: [54, 54] }),
    text('', 'amount', { id, size: ['own', 44], fontSize: 34 }),
  );

/** What the idols pay, or what a full board wins. */
const repeatWinPanel = (theme: string, tiers: readonly string[]) =>
  container(
    {
      id: indicator,
      size: [168, 128],
      narrow: small,
      upright: { size: [160, 104] },
      hidden: true,
      states: {
        default: to({ visible: false }),
        freeSpins: [visible('idols'), visible('fullBoard', false), to({ visible: true, scale: [0, 1] }, 320, 'spring')],
        respins: [visible('idols', false), visible('fullBoard'), to({ visible: true, scale: [0, 1] }, 320, 'spring')],
      },
    },
    sprite(`${theme}/panel`, { size: full }),
    container(
      { id: 'idols', flow: 'down', gap: 4, size: ['own', 'own'], narrow: { scale: 0.74 }, upright: { scale: 0.84 } },
      value('jade-idol', 'txt_left'),
      value('gold-idol', 'txt_right'),
    ),
    container(
      { id: 'fullBoard', hidden: true },
      emblem(tiers.at(-1)!, tiers, { y: -14, scale: 0.76 }),
      text('machine_full_board', 'caption', { at: 'bottom', y: -8, size: ['92%', 30], fontSize: 24, ...onlyWithRoom }),
    ),
  );

const swinging = forever(to({ angle: 11 }, 1100), to({ angle: -11 }, 1100));

/** The hero swings on a vine, and leaps when the temple opens. */
const jackpotTeaser = (theme: string) =>
  container(
    {
      id: 'jackpotTeaser',
      size: [168, 220],
      narrow: { size: [104, 150], scale: 0.68 },
      upright: { size: [120, 104], scale: 1 },
      states: {
        default: [on('vine', to({ scale: 1 }, 160)), on('joy', to({ alpha: 0 }, 200)), on('vine', swinging)],
        show: [to({ visible: true, alpha: 1 }), on('vine', to({ y: [-240, 0] }, 500, 'spring'), swinging)],
        hide: [on('vine', to({ y: -300 }, 320, 'in')), to({ visible: false })],
        anim: [
          sound('win-2'),
          par(
            on('joy', to({ alpha: [0, 0.9] }, 200)),
            on('vine', repeat(2, to({ angle: 38 }, 260), to({ angle: -38 }, 320)), to({ angle: 0, scale: 1.15 }, 260, 'spring')),
          ),
          wait(200),
        ],
      },
      state: 'default',
    },
    rays(300, '#ffe070', { id: 'joy', y: 30, alpha: 0 }),
    container(
      { id: 'vine', at: 'top', size: [0, 0] },
      sprite('TempleTrail/rope', { y: 50, size: [60, 150], narrow: { y: 16 }, upright: { gone: true } }),
      container(
        { y: 140, narrow: { y: 84, scale: 0.6 }, upright: { y: 52, scale: 0.66 } }, // it swings within its column
        sprite(`${theme}/teaser`, { size: [142, 142] }),
        sprite('symbols/grand', { x: 44, y: 52, size: [78, 78], narrow: { x: 18 }, upright: { x: 44, y: 32 } }),
      ),
    ),
  );

export const look: Look = (theme, machine) => ({
  around: {
    left: jackpotTeaser(theme),
    right: repeatWinPanel(theme, Object.keys(tiersOf(machine))),
    reels: container(
      {
        id: splash,
        size: [0, 0],
        states: {
          default: on('splashRays', to({ alpha: 0 })),
          anim: [sound('big-win'), on('splashRays', par(to({ alpha: [1, 0] }, 1400, 'in'), to({ scale: [0.3, 1.3] }, 1400)))],
        },
      },
      rays(900, '#ffe070', { id: 'splashRays', alpha: 0 }),
    ),
  },
  scenes: {
    'slot/popups/freespins/start@.object': wonFreeSpins(theme, 'machine_congratulations', 'machine_free_spins', hint('machine_idols_hint')),
    [coinScene]: container(
      { states: { show: [sound('coins'), to({ scale: [0.2, 1.2] }, 260, 'spring'), wait(200)] } },
      halo(200, '#ffd040', { alpha: 0.9 }),
      sprite('ui/coin', { size: [124, 124] }),
      text('', 'shout', { id: 'value', size: [170, 70], fontSize: 52 }),
    ),
  },
});
