import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../held.stand-in.ts';

export default stories(
  {},
  {
    'cards for the wheel': { ...playsHeld('HomeworkWheel'), sees: 'item_0' },
    'two cards open': { ...playsHeld('HomeworkWheel'), taps: ['item_0', 'item_4'], sees: 'item_1' },
    'the wheel turns': { ...playsHeld('HomeworkWheel'), taps: ['item_0', 'item_4', 'item_2'], sees: 'btn_spin' },
  },
);
