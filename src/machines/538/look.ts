import { column, container, forever, full, on, par, row, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, onlyWithRoom, plaque, small, spark } from '../../machine/look/parts.ts';
import { amountRow, spinsBelow, total } from '../../machine/look/popups.ts';
import { range } from '../../runtime/numbers.ts';
import { frameScene, spinTarget, starScene, telescope } from './frames.ts';

const starlight = '#b8d0ff';

export const look: Look = (theme) => ({
  around: {
    left: container(
      {
        id: telescope,
        size: [176, 220],
        narrow: small,
        states: {
          look: [
            sound(`${theme}/twinkle`),
            par(flare(900), on('tube', to({ angle: -18, scale: 1.12 }, 320, 'spring'), wait(160), to({ angle: 0, scale: 1 }, 320))),
          ],
        },
      },
      sprite(`${theme}/panel`, { size: full }),
      flash(starlight),
      sprite(`${theme}/telescope`, { id: 'tube', at: 'top', y: 6, size: [120, 120], narrow: { size: [76, 76], y: 2 } }),
      text('', 'amount', { id: 'txt_counter', y: 34, size: [150, 44], fontSize: 36, narrow: { at: 'bottom', y: -2, size: [96, 32] } }),
      column(
        { at: 'bottom', y: -14, size: ['own', 'own'], gap: 5, ...onlyWithRoom },
        [0, 1].map((half) =>
          row(
            { size: ['own', 22], gap: 5 },
            range(spinTarget / 2).map((i) =>
              sprite('ui/star', {
                id: `light_${half * (spinTarget / 2) + i}`,
                size: [24, 24],
                tint: '#5a5478',
                states: { on: [to({ tint: '#ffffff' }), to({ scale: [1.6, 1] }, 240, 'spring')], off: to({ tint: '#5a5478' }, 120) },
              }),
            ),
          ),
        ),
      ),
    ),
    reels: {
      ...plaque('orbit', 330, 'ui/meter-red', text('machine_planet_holds', 'label', { size: full, margin: [18, 4, 18, 6], fontSize: 27 })),
    },
  },
  scenes: {
    [frameScene]: container(
      {
        ...likeSymbol,
        states: {
          static: to({ alpha: 1 }),
          show: [sound('scatter-1'), par(to({ scale: [1.7, 1], alpha: [0, 1] }, 340, 'spring'), flare(420))],
          wait: on('glow', forever(to({ alpha: 0.9 }, 420), to({ alpha: 0.45 }, 420))),
          fade: to({ alpha: 0 }, 240),
          fill: [sound('win-2'), par(flare(700), burst(130), to({ scale: 1.18 }, 260)), to({ scale: 1 }, 240, 'spring')],
        },
      },
      container({ id: 'glow', alpha: 0.7 }, glowingFrame(starlight)),
      sprite('ui/star', { at: 'top right', x: -2, y: 2, size: [36, 36] }),
      flash(starlight),
      sparks,
    ),
    [starScene]: container(
      { states: { fly: par(sound(`${theme}/twinkle`), forever(to({ angle: [0, 360] }, 620, 'linear'))) } },
      spark(starlight),
      sprite(`${theme}/star`, { size: [96, 96] }),
    ),
    'slot/coinGrab/popups/win@.object': total(
      theme,
      'machine_coin_grab',
      'coin',
      amountRow('won_before', 'machine_won_so_far', 'txt_wonBefore', -56),
    ),
    'slot/popups/freespins/win@.object': total(theme, 'machine_well_done', `${theme}-1`, spinsBelow()),
  },
});
