import { column, container, forever, full, par, sound, type SourceNode, sprite, text, tiles, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, whileWaiting } from '../../machine/look/parts.ts';
import { gustScene } from './machine.ts';
import { ribbons } from './ribbons.ts';

const sky = '#d8f4ff';

const kite = (theme: string, i: number): SourceNode =>
  container(
    {
      id: `jackpot_${i}`,
      size: [152, 56],
      narrow: { size: [96, 44] },
      upright: { size: [138, 64] },
      states: {
        default: to({ scale: 1, y: 0, alpha: 1 }, 240),
        trigger: to({ scale: 0.86, alpha: 0.45 }, 240),
        active_top_1: [sound('win-3'), par(flare(700), burst(110), [to({ y: -12, scale: 1.3 }, 260, 'spring'), to({ y: 0 }, 200)])],
        active_top_2: to({ scale: 1.14, alpha: 1 }, 200),
      },
    },
    flash(sky),
    sprite(`symbols/${theme}-${ribbons[i]!.tier}-ribbon`, {
      id: 'ribbon',
      at: 'left',
      size: [56, 56],
      narrow: { size: [38, 38] },
      upright: { size: [54, 54] },
      states: { tie: [sound('coin'), to({ scale: 1.35, angle: 14 }, 110), to({ scale: 1, angle: 0 }, 260, 'spring')] },
    }),
    text('', 'amount', { id: 'value', at: 'right', size: [90, 36], fontSize: 28, narrow: { size: [56, 28] }, upright: { size: [80, 38] } }),
    sparks,
  );

export const look: Look = (theme) => ({
  around: {
    left: container(
      { size: [168, 196], narrow: { size: [112, 150] }, upright: { size: [440, 92] } },
      sprite(`${theme}/panel`, { size: full }),
      column(
        { size: ['own', 'own'], gap: 2, upright: { flow: 'right' } },
        ribbons.map((_, i) => kite(theme, i)),
      ),
    ),
  },
  scenes: {
    [flyIconScene]: container(
      { states: { turn: forever(to({ angle: 16 }, 140), to({ angle: -16 }, 140)) } },
      halo(130, sky),
      sprite(`symbols/${theme}-mini-ribbon`, { size: [92, 92] }),
    ),
    [gustScene]: container(
      { alpha: 0, states: whileWaiting },
      sprite('ui/panel-teal', { size: full, alpha: 0.6 }),
      tiles('fx/glint', { size: full, alpha: 0.5, states: { blow: forever(to({ offsetY: [0, 400] }, 900, 'linear')) }, state: 'blow' }),
      halo(260, sky, { size: full, blend: 'add' }),
    ),
  },
});
