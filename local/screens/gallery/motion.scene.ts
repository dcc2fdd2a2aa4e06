import {
  apart,
  area,
  clip,
  column,
  container,
  eased,
  forever,
  full,
  list,
  on,
  row,
  scrollBar,
  speaker,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../src/engine/scenes/source.ts';
import { card, page } from './card.ts';
import { playing, turn } from './steps.ts';

const coin = (id: string) => sprite('ui/coin', { id, size: [56, 56] });
const bounce = to({ y: [-40, 0] }, 300, 'spring');
const run = eased('in', to({ x: [-100, 100] }, 900, 'linear'), to({ x: -100 }, 900, 'linear'));
const sounding = (isOn: boolean) => [on('jingle', to({ playing: isOn })), visible('on', isOn), visible('off', !isOn)];
const bar = { track: 'ui/progress-track' };

const chat = [
  'Hello!',
  'Two more spins and the chest is ours, if everybody helps.',
  'Next one is mine.',
  'Who can spare a Moon Pearl? I give two cards for it.',
  'Take mine.',
  'Thank you! The album is full now, and everybody gets a share of its prize.',
];
const message = (words: string) =>
  container(
    { size: ['100%', 'own'] },
    sprite('ui/field', { size: full }),
    text(words, 'body', { size: ['100%', 'own'], margin: [20, 10, 20, 10], wrap: true, align: 'left', fontSize: 18 }),
  );

export default page(
  'Motion',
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
            forever(on('two', to({ scale: 1.15 }, 300), to({ scale: 1 }, 300, 'in')), wait(600)),
          ],
        },
      },
      row({ gap: 8 }, coin('one'), coin('two'), coin('three')),
    ),
  ),
  card(
    'TIME AT THREE SPEEDS',
    column(
      { gap: 12 },
      [0.25, 1, 2].map((timeScale) => clip({ size: [260, 60], timeScale, ...playing(forever(on('runner', run))) }, coin('runner'))),
    ),
  ),
  card(
    'A SOUND UNTIL THE NEXT TAP',
    container(
      { state: 'still', states: { still: sounding(false), heard: sounding(true) } },
      speaker('jingle', 'sounds/reels-loop', { loop: true }),
      container({ id: 'off', enters: 'heard' }, sprite('ui/coin', { size: [120, 120], saturation: 0 })),
      container({ id: 'on', enters: 'still' }, sprite('ui/coin', { size: [120, 120], ...turn(800) })),
    ),
  ),
  card(
    'ROWS OF ANY HEIGHT',
    list('chat', { gap: 8, margin: [0, 0, 22, 0] }, chat.map(message)),
    scrollBar('chat', 'ui/progress-gold', { ...bar, at: 'right', size: [14, '100%'] }),
  ),
  card(
    'PUSH THE MAP',
    area('map', { margin: [0, 0, 20, 20] }, sprite('ui/harbour', { size: [1000, 450] })),
    scrollBar('map', 'ui/progress-gold', { ...bar, at: 'right', size: [14, '100%'], margin: [0, 0, 0, 20] }),
    scrollBar('map', 'ui/progress-gold', { ...bar, at: 'bottom', size: ['100%', 14], margin: [0, 0, 20, 0] }),
  ),
  card(
    'A ROW SHARES ITS ROOM',
    row(
      { size: ['100%', 60], gap: 8 },
      ([60, '50%', '50%'] as const).map((width) =>
        container({ size: [width, 60] }, sprite('ui/field', { size: full }), text(String(width), 'caption')),
      ),
    ),
  ),
);
