import { container, full, sound, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { pictureOfIcon, spark, widget, widgetAmount } from '../look/parts.ts';
import { flyScene, frameScene } from './capture-counters.ts';

export const captureCounters: KitLook<'captureCounters'> = ({ icons }, theme, machine) => ({
  around: {
    left: icons.map((icon, i) =>
      widget(
        `capture_${i}`,
        theme,
        `symbols/${pictureOfIcon(machine, icon)}`,
        { size: [168, 88], states: { pay: [sound('win-3'), to({ scale: [1, 1.25] }, 300, 'spring'), to({ scale: 1 }, 200)] } },
        widgetAmount({ y: 0 }),
      ),
    ),
  },
  scenes: {
    [frameScene]: container(
      {
        states: {
          frozen: to({ alpha: [0, 1], scale: [1.5, 1] }, 260, 'spring'),
          anim: [to({ scale: 1.1 }, 160), to({ scale: 0.4, alpha: 0 }, 200, 'in')],
        },
      },
      halo(200, '#5ad8ff', { alpha: 0.6, blend: 'add' }),
      sprite('ui/reel-light', { size: full, tint: '#a0e8ff' }),
    ),
    [flyScene]: spark('#5ad8ff', text('', 'shout', { id: 'value', size: [170, 64], fontSize: 52 })),
  },
});
