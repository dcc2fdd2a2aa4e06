import { stories } from '../stand-in/story.ts';

const intoRound = ['spinBtn', 'btn_start'];

export default stories(
  { machine: 469, forces: ['pickRoundInOrder'] },
  {
    'pick round, before it': { taps: ['spinBtn'], sees: 'btn_start' },
    'pick round': { taps: [...intoRound, 'item_7', 'item_4'], sees: 'item_0' },
    'pick round, the best prize': { taps: [...intoRound, 'item_8'], sees: 'prize' },
    'pick round, the end': { taps: [...intoRound, 'item_8', 'item_9'], sees: 'btn_backToGame' },
  },
);
