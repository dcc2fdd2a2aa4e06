import { column, container, full, par, row, type SourceNode, sprite, text, to, toggle } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';

const track = (side: 'off' | 'on', knob: 'left' | 'right'): SourceNode =>
  container({}, sprite(`ui/toggle-${side}`, { size: full }), sprite('ui/knob', { at: knob, size: [40, 40] }));

/** Rises from the big button: how many spins go by themselves, and how fast. */
export const autoMenu = (theme: string): SourceNode =>
  container(
    {
      id: 'autoMenu',
      at: 'bottom right',
      x: -24,
      y: -214,
      size: [200, 384],
      pivot: 'bottom',
      hidden: true,
      upright: { at: 'bottom', x: 0, y: -290 },
      states: {
        open: par(to({ visible: true }), to({ scale: [0.6, 1] }, 260, 'spring'), to({ alpha: [0, 1] }, 120)),
        closed: [par(to({ scale: 0.8 }, 120, 'in'), to({ alpha: 0 }, 120, 'in')), to({ visible: false })],
      },
    },
    sprite(`${theme}/panel`, { size: full }),
    column(
      { size: full, margin: [16, 14, 16, 14], gap: 8 },
      text('machine_auto_spins', 'caption', { size: ['100%', 22] }),
      Array.from({ length: 5 }, (_, i) =>
        captionButton(`auto_${i}`, '', { textId: `autoTxt_${i}`, colour: 'gold', size: ['100%', 48], fontSize: 22 }),
      ),
      row(
        { size: ['100%', 44], gap: 8 },
        text('machine_fast', 'caption', { size: [60, 40] }),
        toggle('fastToggle', { size: [96, 42] }, track('off', 'left'), track('on', 'right')),
      ),
    ),
  );
