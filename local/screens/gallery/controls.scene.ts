/*
 * Describes the page of things that players touch: buttons, a switch, a slider, fields, looks, a
 * list and a pad. The scene holds only their looks and first states. What happens on a tap or a
 * change is added by code that finds the nodes by id, and the browser tests use these ids too.
 */
import { column, container, field, full, list, looks, row, slider, sprite, text, toggle } from '../../../src/engine/scenes/source.ts';
import { captionButton } from '../../../src/framework/look/buttons.ts';
import { field as inset, progressBar } from '../../../src/framework/look/parts.ts';
import { card, page } from './card.ts';

/**
 * The two looks of the card name each other in `enters`, so every tap turns it to the other one.
 * The slider and the bar under its knob are both 260 wide, so the filled part can follow the knob.
 * The list needs more cards than fit beside each other, or there would be nothing to scroll and
 * snap.
 */
export default page(
  'Controls',
  card(
    'BUTTONS',
    column(
      { gap: 20, fit: 1 },
      row({ gap: 12 }, captionButton('tapBtn', 'TAP', { size: [130, 72] }), captionButton('offBtn', 'OFF', { size: [130, 72] })),
      text('0', 'number', { id: 'tapsTxt' }),
    ),
  ),
  card(
    'SWITCH AND SLIDER',
    column(
      { gap: 30, fit: 1 },
      toggle(
        'switch',
        { size: [104, 46] },
        container({}, sprite('ui/toggle-off'), sprite('ui/knob', { at: 'left' })),
        container({}, sprite('ui/toggle-on'), sprite('ui/knob', { at: 'right' })),
      ),
      slider('slider', { size: [260, 56], value: 0.4 }, sprite('ui/knob'), progressBar('bar', { size: [260, 28] })),
    ),
  ),
  card(
    'TEXT',
    column(
      { size: full, gap: 10 },
      inset({ size: ['100%', 60] }, field('name', 'body', { size: full, margin: [20, 8, 20, 8], hint: 'Your name', maxLength: 40 })),
      inset({ size: ['100%', 100] }, field('letter', 'body', { size: full, margin: [24, 14, 24, 14], hint: 'Several lines', wrap: true })),
      text('', 'caption', { id: 'helloTxt', size: ['100%', 30] }),
    ),
  ),
  card(
    'LOOKS: TAP',
    looks(
      { id: 'card', size: full },
      {
        closed: container({ enters: 'open' }, sprite('ui/chest', { fit: 1 })),
        open: container({ enters: 'closed' }, sprite('ui/coins-4', { size: [190, 148] })),
      },
    ),
  ),
  card(
    'A LIST THAT SNAPS',
    list(
      'cards',
      { flow: 'right', gap: 12, snap: 'middle' },
      [1, 2, 3, 4, 5, 6, 7, 8].map((i) =>
        container({ size: [110, 110] }, sprite('ui/panel-gold', { size: full }), text(String(i), 'number')),
      ),
    ),
  ),
  card('TAP, HOLD, SWIPE', inset({ id: 'pad', size: full }, text('Try it', 'label', { id: 'padTxt' }))),
);
