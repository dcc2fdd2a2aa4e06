import {
  apart,
  clip,
  column,
  container,
  eased,
  field,
  forever,
  full,
  list,
  looks,
  on,
  raise,
  row,
  scene,
  slider,
  sprite,
  text,
  to,
  toggle,
  wait,
} from '../../../src/engine/scenes/source.ts';
import { captionButton } from '../../../src/framework/look/buttons.ts';
import { field as inset, progressBar } from '../../../src/framework/look/parts.ts';
import { card } from './card.ts';

const coin = (id: string) => sprite('ui/coin', { id, size: [56, 56] });
const bounce = to({ y: [-40, 0] }, 300, 'spring');

export default scene(
  'Gallery/sceneControls.object',
  container(
    {},
    sprite('ui/panel-blue', { size: full, margin: -20 }),
    column(
      { size: full, safe: true, columns: 3, gap: 16, upright: { size: full, safe: true, columns: 2, gap: 12 } },

      card(
        'BUTTONS',
        row({ gap: 12 }, captionButton('tapBtn', 'TAP', { size: [130, 72] }), captionButton('offBtn', 'OFF', { size: [130, 72] })),
        text('0', 'number', { id: 'tapsTxt', at: 'bottom' }),
      ),
      card(
        'SWITCH AND SLIDER',
        toggle(
          'switch',
          { at: 'top', size: [104, 46] },
          container({}, sprite('ui/toggle-off'), sprite('ui/knob', { at: 'left' })),
          container({}, sprite('ui/toggle-on'), sprite('ui/knob', { at: 'right' })),
        ),
        slider('slider', { at: 'bottom', size: [260, 56], value: 0.4 }, sprite('ui/knob'), progressBar('bar', { size: [260, 28] })),
      ),
      card(
        'TEXT',
        inset({ size: ['100%', 60] }, field('name', 'body', { size: full, margin: [20, 8, 20, 8], hint: 'Your name', maxLength: 40 })),
        text('', 'caption', { id: 'helloTxt', at: 'bottom' }),
      ),

      card(
        'STATES: TAP',
        container(
          {
            size: full,
            enters: 'again',
            state: 'again',
            states: {
              again: [
                apart(80, on('one', bounce), on('two', bounce), on('three', bounce)),
                raise('landed'),
                forever(on('two', to({ scale: 1.15 }, 300), to({ scale: 1 }, 300, 'in')), wait(600)),
              ],
            },
          },
          row({ gap: 8 }, coin('one'), coin('two'), coin('three')),
        ),
      ),
      card(
        'LOOKS: TAP',
        looks(
          { id: 'card', size: full },
          {
            closed: container({ enters: 'open' }, sprite('ui/chest')),
            open: container({ enters: 'closed' }, sprite('ui/coins-4', { size: [190, 148] })),
          },
        ),
      ),
      card(
        'ONE EASE FOR A WHOLE LIST',
        clip(
          {
            size: full,
            state: 'run',
            states: { run: forever(on('runner', eased('in', to({ x: [-140, 140] }, 900, 'linear'), to({ x: -140 }, 900, 'linear')))) },
          },
          coin('runner'),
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
      card('ROWS OF ANY HEIGHT', list('chat', { gap: 8 })),
      card(
        'A ROW SHARES ITS ROOM',
        row(
          { size: ['100%', 60], gap: 8 },
          [
            ['60', 60],
            ['50%', '50%'],
            ['50%', '50%'],
          ].map(([name, width]) =>
            container({ size: [width as 60, 60] }, sprite('ui/field', { size: full }), text(String(name), 'caption')),
          ),
        ),
      ),
    ),
  ),
);

export const message = scene(
  'Gallery/sceneMessage.object',
  container(
    { size: ['100%', 'own'] },
    sprite('ui/field', { size: full }),
    text('', 'body', { id: 'text', size: ['100%', 'own'], margin: [16, 10, 16, 10], wrap: true, align: 'left', fontSize: 18 }),
  ),
);
