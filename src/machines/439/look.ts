import { column, container, full, on, par, row, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flyingIcon, trail } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { range } from '../../runtime/numbers.ts';
import { columnIds, nodes, rows } from './quilt.ts';
import { flyScene, particles, splash, target } from './spools.ts';

const fabrics = [0, 1, 2];
const size = 29;

const fabricShown = (shown: number | undefined) =>
  par(...fabrics.map((fabric) => on(`fabric_${fabric}`, to({ alpha: fabric === shown ? 1 : 0 }))));

const item = (theme: string, at: number, line: number): SourceNode =>
  container(
    {
      id: nodes.item(at, line),
      size: [size, size],
      states: {
        default: fabricShown(undefined),
        glow: [on('flash', to({ alpha: [0, 1], scale: [0.4, 1] }, 140), to({ alpha: 0 }, 160))],
        ...Object.fromEntries(fabrics.map((fabric) => [`static${fabric}`, fabricShown(fabric)])),
      },
    },
    sprite('ui/inset', { size: full, margin: 1 }),
    fabrics.map((fabric) => sprite(`${theme}/fabric-${fabric}`, { id: `fabric_${fabric}`, size: full, alpha: 0 })),
    container({ id: nodes.pin(at, line), size: full }),
    flash('#fff2a0'),
  );

const arrive = (scale: number, ms: number) => [
  on('badge', to({ alpha: 1, scale: [0.2, scale] }, ms, 'spring')),
  par(flare(500), burst(60)),
  on('badge', to({ scale: 1 }, 200)),
];
const multiplier = (at: number): SourceNode =>
  container(
    {
      id: nodes.multiplier(at),
      size: [size, 26],
      states: {
        default: [on('badge', to({ alpha: 0 })), on('needle', to({ alpha: 0 }))],
        current: [on('badge', to({ alpha: 0 })), on('needle', to({ alpha: 1 }))],
        multiplier_anim: arrive(1.8, 360),
        multiplier_start_anim: [arrive(3, 520), wait(300)],
        multiplier_static: on('badge', to({ alpha: 1, scale: 1 })),
      },
    },
    sprite('ui/star', { id: 'needle', size: [20, 20], alpha: 0 }),
    flash(),
    container({ id: 'badge', alpha: 0 }, text('', 'amount', { id: nodes.multiplierText(at), size: [40, 28], fontSize: 24 })),
    sparks,
  );

export const look: Look = (theme) => ({
  around: {
    left: container(
      { size: [168, 198], narrow: { size: [112, 133] }, upright: { size: [310, 124] } },
      sprite(`${theme}/panel`, { size: full }),
      container(
        { size: [168, 198], narrow: { scale: 0.67 }, upright: { size: full, scale: 1 } },
        row(
          { size: ['own', 'own'], at: 'top', y: 10, upright: { at: 'left', x: 10, y: 0, scale: 0.94 } },
          columnIds.map((_, at) =>
            column(
              { size: ['own', 'own'] },
              multiplier(at),
              Array.from({ length: rows }, (_, line) => item(theme, at, line)),
            ),
          ),
        ),
        sprite(`symbols/${theme}-pin`, { at: 'bottom left', x: 10, y: -34, size: [38, 38], upright: { x: 158, y: -72 } }),
        text('', 'amount', {
          id: nodes.pool,
          at: 'bottom right',
          x: -10,
          y: -35,
          size: [112, 38],
          fontSize: 32,
          upright: { y: -73, size: [104, 38] },
        }),
        text('machine_average_bet', 'label', {
          at: 'bottom left',
          x: 10,
          y: -8,
          size: [88, 24],
          fontSize: 18,
          upright: { x: 170, y: -44, size: [110, 24], scale: 1.25 },
        }),
        text('', 'amount', {
          id: nodes.averageBet,
          at: 'bottom right',
          x: -10,
          y: -8,
          size: [58, 24],
          fontSize: 22,
          upright: { x: -35, y: -13, size: [90, 24], scale: 1.45 },
        }),
      ),
    ),
    reels: range(columnIds.length * rows).map((i) =>
      container(
        {
          id: nodes.cart(i),
          alpha: 0,
          size: [100, 100],
          states: { default: to({ alpha: 0 }), anim: [to({ alpha: 1 }), to({ angle: [0, 360], scale: [1.1, 0.4] }, 300, 'linear')] },
        },
        halo(130, '#fff2a0'),
        sprite(`symbols/${theme}-patch`, { size: [100, 100] }),
      ),
    ),
    inside: {
      meter_spools: [
        container({ id: target, at: 'top left', x: 10, y: 12, size: [64, 64], narrow: { at: 'middle', x: 0, y: 0 } }),
        container(
          {
            id: splash,
            at: 'top left',
            x: 10,
            y: 12,
            size: [64, 64],
            narrow: { at: 'middle', x: 0, y: 0 },
            states: { show: par(flare(360), burst(70, 360)) },
          },
          flash('#ff9ad0'),
          sparks,
        ),
      ],
    },
  },
  scenes: {
    [flyIconScene]: flyingIcon(`symbols/${theme}-pin`),
    [flyScene]: container({}, halo(140, '#ff9ad0'), sprite(`symbols/${theme}-spool`, { size: [100, 100] })),
    [particles]: trail('#ff9ad0'),
  },
});
