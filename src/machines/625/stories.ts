import { stories } from '../../stand-in/story.ts';

export default stories(
  { machine: 697, forces: ['selector'], taps: ['spinBtn'], sees: 'selector' },
  { doors: {}, 'an open door': { taps: ['spinBtn', 'door_1'], sees: 'txt_0' } },
);
