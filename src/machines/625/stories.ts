import { stories } from '../../stand-in/story.ts';

export default stories(
  { machine: 625, forces: ['scatterMiniGame'], taps: ['spinBtn'], sees: 'selector' },
  { doors: {}, 'an open door': { taps: ['spinBtn', 'item_1'], sees: 'light_1' } },
);
