import { column, container, full, par, type SourceNode, sprite, text, to, toggle } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';

const track = (side: 'off' | 'on', knob: 'left' | 'right'): SourceNode =>
  container({}, sprite(`ui/toggle-${side}`, { size: full }), sprite('ui/knob', { at: knob, size: [44, 44] }));

const option = (i: number, width: number, fontSize: number): SourceNode =>
  captionButton(`auto_${i}`, '', { textId: `autoTxt_${i}`, colour: 'gold', size: [width, 72], fontSize });

/** Rises from the big button: how many spins go by themselves, and whether the reels stop at once. */
export const autoMenu = (theme: string): SourceNode =>
  container(
    {
      id: 'autoMenu',
      at: 'bottom right',
      x: -8,
      y: -212,
      size: [212, 416],
      pivot: 'bottom',
      hidden: true,
      acceptTouch: true,
      narrow: { y: -180 },
      upright: { at: 'bottom', x: 0, y: -280, scale: 1.25 },
      states: {
        open: par(to({ visible: true }), to({ scale: [0.6, 1] }, 260, 'spring'), to({ alpha: [0, 1] }, 120)),
        closed: [par(to({ scale: 0.8 }, 120, 'in'), to({ alpha: 0 }, 120, 'in')), to({ visible: false })],
      },
    },
    sprite(`${theme}/panel`, { size: full }),
    column(
      { size: full, margin: [14, 14, 14, 14], gap: 10 },
      text('machine_auto_spins', 'caption', { size: ['100%', 26], fontSize: 19 }),
      container(
        { flow: 'down', columns: 2, gap: 10, size: ['own', 'own'] },
        [0, 1, 2, 3].map((i) => option(i, 83, 32)),
      ),
      option(4, 176, 24),
      column(
        { id: 'quickRow', size: ['100%', 'own'], gap: 6, margin: [0, 14, 0, 0] },
        text('machine_quick_spin', 'caption', { size: ['100%', 26], fontSize: 19 }),
        toggle('quickToggle', { size: [104, 46] }, track('off', 'left'), track('on', 'right')),
      ),
    ),
  );
