import { stories } from '../../stand-in/story.ts';

export default stories(
  { machine: 579, forces: ['freeSpins'], taps: ['spinBtn'], sees: 'btn_pick', mustBePlayed: true },
  { doors: {}, 'behind a door': { taps: ['spinBtn', 'btn_pick'], sees: 'item_0' } },
);
