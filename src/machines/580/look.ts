import {
  column,
  container,
  full,
  on,
  par,
  repeat,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, small, spark } from '../../machine/look/parts.ts';
import { hint, mainButton, present } from '../../machine/look/popups.ts';
import { levels, sparkScene } from './chest.ts';
import { potNode, type PotType, potTypes } from './pots.ts';

const lights: Readonly<Record<PotType, string>> = { multiplier: '#ff6a7a', respins: '#5ad8ff', booster: '#d88aff' };
const [shut, lit] = ['#c0b8cc', '#ffffff'];

const pot = (theme: string, type: PotType): SourceNode =>
  container(
    {
      id: potNode(type),
      size: [96, 84],
      states: {
        default: [on('light', to({ alpha: 0 }, 200)), on('jar', to({ tint: shut, scale: 1 }, 200))],
        open: [on('light', to({ alpha: 0.9 })), on('jar', to({ tint: lit, scale: 1.12 }))],
        appear: [
          par(
            on('light', to({ alpha: 0.9 }, 300)),
            on(
              'jar',
              to({ tint: lit }, 120),
              repeat(2, to({ angle: 9 }, 70), to({ angle: -9 }, 70)),
              to({ angle: 0, scale: 1.12 }, 240, 'spring'),
            ),
            flare(700),
            burst(80),
          ),
        ],
      },
      state: 'default',
    },
    halo(110, lights[type], { id: 'light', alpha: 0, blend: 'add' }),
    sprite(`${theme}/pot-${type}`, { id: 'jar', size: [84, 84], tint: shut }),
    flash(lights[type]),
    sparks,
  );

const heaps = Array.from({ length: levels - 1 }, (_, i) => i + 1);

/** The heap before it grows from level to level. */
const chest: SourceNode = container(
  {
    id: 'chest',
    size: [150, 150],
    narrow: { scale: 0.66 },
    upright: { scale: 0.74 },
    states: [
      Object.fromEntries(
        [0, ...heaps].map((level) => [
          `level_${level}`,
          par(
            ...heaps.map((each) => visible(`heap_${each}`, each === level)),
            visible('closed'),
            visible('opened', false),
            on('txt_chestPrize', to({ alpha: 0 })),
          ),
        ]),
      ),
      {
        fill: [sound('coins'), par(to({ scale: [1.16, 1] }, 360, 'spring'), flare(500))],
        won: [
          repeat(3, to({ angle: 4 }, 60), to({ angle: -4 }, 60)),
          to({ angle: 0 }),
          sound('win-3'),
          par(
            visible('closed', false),
            on('opened', to({ visible: true, scale: [0.8, 1.1] }, 360, 'spring')),
            on('txt_chestPrize', to({ alpha: 1, scale: [0.2, 1] }, 420, 'spring')),
            flare(900),
            burst(160, 900),
          ),
          wait(1100),
        ],
      },
    ],
    state: 'level_0',
  },
  sprite('ui/chest', { id: 'closed', y: -10, size: [146, 146] }),
  sprite('ui/chest-open', { id: 'opened', y: -10, size: [146, 146], hidden: true }),
  heaps.map((level) => sprite(`ui/coins-${level}`, { id: `heap_${level}`, y: 40, size: [110 + 8 * level, 78 + 8 * level], hidden: true })),
  flash(),
  sparks,
  text('', 'amount', { id: 'txt_chestPrize', y: 48, size: [148, 46], fontSize: 36, alpha: 0 }),
);

const potOffer = (theme: string, type: PotType): SourceNode =>
  container(
    {
      id: `type_${type}`,
      size: [170, 210],
      states: {
        open: [on('jar', to({ tint: lit })), visible(`txt_${type}`), visible('light')],
        closed: [on('jar', to({ tint: '#5a5068' })), visible(`txt_${type}`, false), visible('light', false)],
      },
    },
    halo(230, lights[type], { id: 'light', y: -26, blend: 'add' }),
    sprite(`${theme}/pot-${type}`, { id: 'jar', y: -30, size: [140, 140] }),
    text('', 'amount', { id: `txt_${type}`, y: 66, size: [160, 50], fontSize: 44 }),
    text(`machine_pot_${type}`, 'caption', { y: 102, size: [160, 24], fontSize: 19 }),
  );

export const look: Look = (theme) => ({
  around: {
    left: container({ size: [168, 168], narrow: small, upright: { size: [120, 120] } }, sprite(`${theme}/panel`, { size: full }), chest),
    right: container(
      { size: [132, 278], narrow: { size: [104, 236] }, upright: { size: [310, 104] } },
      sprite(`${theme}/panel`, { size: full }),
      column(
        { size: ['own', 'own'], gap: 2, narrow: { scale: 0.84 }, upright: { flow: 'right', scale: 1 } },
        potTypes.map((type) => pot(theme, type)),
      ),
    ),
  },
  scenes: {
    [sparkScene]: spark('#ffe46a'),
    'slot/coinGrab/popups/welcome@.object': present(
      theme,
      'machine_coin_grab',
      mainButton('btn_start'),
      row(
        { y: -26, gap: 10, size: ['own', 'own'], scale: 1.08 },
        potTypes.map((type) => potOffer(theme, type)),
      ),
      hint('machine_coin_grab_rule'),
    ),
  },
});
