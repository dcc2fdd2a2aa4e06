import { column, container, full, on, par, repeat, sound, type SourceNode, sprite, text, to, visible } from '../../engine/scenes/source.ts';
import { mark } from '../../framework/look/buttons.ts';
import { halo } from '../../framework/look/parts.ts';
import { jackpotColours } from '../../machine/kit/jackpots.look.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, onlyWithRoom } from '../../machine/look/parts.ts';
import { freeSpinsBy, hint } from '../../machine/look/popups.ts';
import { cloverScene, cloversForJackpot, goldenStart, kettle, levelText, potPanel, wonNode } from './golden-scatter.ts';

const [pot, panelJP] = potPanel.split('/') as [string, string];
/** So many golden clovers win it, and a tick says that they have. */
const jackpot = (theme: string, tier: string): SourceNode =>
  container(
    {
      id: wonNode(tier),
      size: [146, 32],
      states: {
        default: on(`tick_${tier}`, to({ alpha: 0 })),
        won: on(`tick_${tier}`, par(to({ alpha: 1 }, 120), to({ scale: [2.6, 1] }, 360, 'spring'))),
      },
    },
    sprite(`ui/meter-${jackpotColours[tier]}`, { at: 'left', size: [80, 31] }),
    text(tier.toUpperCase(), 'label-small', { at: 'left', x: 6, size: [68, 25], fontSize: 20 }),
    text(String(cloversForJackpot[tier]), 'amount', { x: 26, size: [28, 30], fontSize: 27 }),
    sprite(`${theme}/clover`, { at: 'right', x: -2, size: [30, 30] }),
    container({ id: `tick_${tier}`, at: 'right', x: -2, size: [30, 30], alpha: 0 }, mark('check', 30, { tint: '#8aff5a' })),
  );

export const look: Look = (theme) => ({
  around: {
    lights: { freeSpins_1: ['#e09a30', '#ffa010'] },
    right: container(
      { id: pot, size: [172, 262], narrow: { size: [112, 220] }, upright: { size: [500, 112] } },
      sprite(`${theme}/panel`, { size: full }),
      container(
        {
          id: kettle,
          at: 'top',
          y: 8,
          size: [140, 116],
          narrow: { scale: 0.7, y: -2 },
          upright: { at: 'left', x: 2, y: 0, scale: 0.82 },
          states: {
            fed: [
              sound('coins', 0.7),
              par(flare(600), burst(110, 560), on('iron', repeat(2, to({ angle: 6 }, 80), to({ angle: -6 }, 80)), to({ angle: 0 }, 90))),
            ],
          },
        },
        halo(160, '#ffb43c', { alpha: 0.6 }),
        flash('#ffe87a'),
        sprite(`${theme}/kettle`, { id: 'iron', size: [126, 118] }),
        sparks,
      ),
      container(
        {
          id: panelJP,
          at: 'bottom',
          y: -8,
          size: [156, 136],
          narrow: { scale: 0.66, y: 4 },
          upright: { at: 'right', x: -12, y: 0, scale: 1, size: [350, 100] },
          states: {
            jackpots_collected: [on('clovers', to({ visible: true, alpha: 1 })), visible('pots', false)],
            anim_txt: [
              sound('win-3', 0.7),
              on('clovers', to({ scale: 1.4, alpha: 0 }, 260, 'in'), to({ visible: false, scale: 1 })),
              on('pots', to({ visible: true }), to({ scale: [0.3, 1] }, 420, 'spring')),
            ],
            jackpots: [visible('clovers', false), on('pots', to({ visible: true, scale: 1 }))],
          },
          state: 'jackpots_collected',
        },
        container(
          { id: 'clovers' },
          text('machine_golden_clovers', 'caption', {
            y: -36,
            size: [150, 56],
            wrap: true,
            fontSize: 23,
            ...onlyWithRoom,
            upright: { gone: false, y: -26, size: [300, 34], scale: 1.1 },
          }),
          text('', 'amount', { id: levelText, y: 16, size: [140, 46], fontSize: 42, upright: { y: 18 } }),
        ),
        column(
          { id: 'pots', size: ['own', 'own'], gap: 2, hidden: true, upright: { columns: 2, scale: 1.12, gap: 6 } },
          Object.keys(cloversForJackpot).map((tier) => jackpot(theme, tier)),
        ),
      ),
    ),
  },
  scenes: {
    [goldenStart]: freeSpinsBy(
      `${theme}-golden-clover`,
      theme,
      'machine_congratulations',
      'machine_golden_free_spins',
      hint('machine_golden_free_spins_hint'),
    ),
    [cloverScene]: container(
      { states: { fly: on('clover', to({ scale: [1, 0.55], angle: [0, 360] }, 620)) } },
      halo(170, '#ffe46a', { alpha: 0.9, blend: 'add' }),
      sprite(`${theme}/clover`, { id: 'clover', size: [120, 120] }),
    ),
  },
});
