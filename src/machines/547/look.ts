import {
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
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, pictureOfIcon, small, whileWaiting, withAnticipatorLayers } from '../../machine/look/parts.ts';
import { wonFreeSpins } from '../../machine/look/popups.ts';
import { type Machine, payingOf } from '../../machine/machine.ts';
import { anticipatorFrameId, candleReel, spotlitReel } from './machine.ts';
import { flyingNote, nodes, transformation } from './recital.ts';

/** What turns wild next, and how many notes that takes. */
const panel = (theme: string, machine: Machine): SourceNode =>
  container(
    { size: [168, 214], narrow: small, upright: { size: [262, 120] } },
    sprite(`${theme}/panel`, { size: full }),
    container(
      {
        id: nodes.flyTargetPlaceHolder,
        at: 'top',
        y: 10,
        size: [146, 46],
        narrow: { gone: true },
        upright: { gone: false, at: 'left', x: 12, y: 0, size: [112, 90] },
        states: { default: to({ scale: 1 }), anim: [sound('coin'), to({ scale: 1.16 }, 90), to({ scale: 1 }, 200, 'spring')] },
      },
      sprite('ui/inset', { size: full }),
      sprite(`symbols/${theme}-note`, { at: 'left', x: 4, size: [42, 42], upright: { at: 'top', x: 0, y: 4, size: [46, 46] } }),
      text('', 'amount', {
        id: nodes.counter,
        at: 'right',
        x: -10,
        size: [88, 34],
        fontSize: 27,
        upright: { at: 'bottom', x: 0, y: -5, size: [100, 34] },
      }),
    ),
    container(
      {
        id: nodes.milestoneCompleter,
        at: 'bottom',
        y: -10,
        size: [148, 142],
        narrow: { at: 'middle', y: 0, scale: 0.7 },
        upright: { at: 'right', x: -8, y: 0, scale: 0.76 },
        states: {
          default: [on('needed', to({ alpha: 1 }, 160)), on('seal', to({ alpha: 0 }))],
          anim: [
            sound('win-3'),
            on('symbol', repeat(2, to({ angle: 8 }, 70), to({ angle: -8 }, 70)), to({ angle: 0 }, 60)),
            par(
              on('symbol', to({ scale: [1.35, 1] }, 480, 'spring')),
              on('seal', to({ alpha: 1, scale: [2.4, 1] }, 360, 'spring')),
              flare(800),
              burst(150, 700),
            ),
            wait(250),
          ],
          static: [on('needed', to({ alpha: 0 })), on('seal', to({ alpha: 1, scale: 1 }))],
          collected: [on('needed', to({ alpha: 0 })), on('seal', to({ alpha: 1, scale: 1 }))],
        },
      },
      halo(170, '#ffd08a', { alpha: 0.5 }),
      container(
        { id: 'symbol', y: -16 },
        looks(
          { id: nodes.milestoneSymbols },
          Object.fromEntries(
            payingOf(machine).map((id) => [`symbol_${id}`, sprite(`symbols/${pictureOfIcon(machine, id)}`, { size: [104, 104] })]),
          ),
        ),
      ),
      sprite('symbols/wild', { id: 'seal', at: 'bottom', y: 2, size: [96, 64], alpha: 0, stretch: 'fit' }),
      container(
        { id: 'needed', at: 'bottom', y: 0, size: [140, 38] },
        sprite('ui/meter-red', { size: full }),
        sprite(`symbols/${theme}-note`, { at: 'left', x: 16, size: [34, 34] }),
        text('', 'amount', { id: nodes.milestoneSymbolCountTxt, at: 'right', x: -24, size: [58, 32], fontSize: 29 }),
      ),
      flash('#ffc86a'),
      sparks,
    ),
  );

const flame = (side: -1 | 1): SourceNode =>
  container(
    { at: 'bottom', x: 62 * side, y: 4, size: [52, 64] },
    halo(130, '#ffb84a', {
      y: -18,
      alpha: 0.8,
      blend: 'add',
      states: { flicker: forever(to({ scale: 1.2 }, 130 + 20 * side), to({ scale: 0.9 }, 110), to({ scale: 1.05 }, 150)) },
      state: 'flicker',
    }),
    sprite('547/candle', { size: [64, 64] }),
  );

const waitingReel = (tint: string, ...more: SourceNode[]): SourceNode =>
  container(
    { size: full },
    container({ id: anticipatorFrameId, size: full, alpha: 0, states: whileWaiting }, glowingFrame(tint, { margin: -4 }), more),
  );

export const look: Look = (theme, machine) => ({
  around: { left: panel(theme, machine), inside: withAnticipatorLayers },
  scenes: {
    [candleReel]: waitingReel('#ffc46a', flame(-1), flame(1)),
    [spotlitReel]: waitingReel('#ff8ab0', sprite('fx/halo', { size: ['170%', '125%'], tint: '#ffe0c0', alpha: 0.45, blend: 'add' })),
    [flyingNote]: container(
      { states: { show: par(to({ scale: [1.25, 0.55] }, 520), repeat(2, to({ angle: 16 }, 130), to({ angle: -16 }, 130))) } },
      halo(180, '#ffd08a', { alpha: 0.9, blend: 'add' }),
      sprite(`symbols/${theme}-note`),
    ),
    [transformation]: container(
      {
        ...likeSymbol,
        states: {
          show: [
            sound('scatter-2', 0.5),
            par(on('turning', to({ alpha: 1, scale: [0.2, 1.1], angle: [-120, 0] }, 360)), flare(500), burst(120)),
          ],
          hide: to({ alpha: 0 }, 220),
        },
      },
      container({ id: 'turning', alpha: 0 }, rays(250, '#ffe0a0', { alpha: 0.9 }), halo(150, '#ffffff', { alpha: 0.9, blend: 'add' })),
      flash('#ffc86a'),
      sparks,
    ),
    'slot/popups/freespins/retrigger.object': wonFreeSpins(theme, 'machine_encore', 'machine_more_free_spins'),
  },
});
