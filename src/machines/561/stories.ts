import { stories } from '../../stand-in/story.ts';

export default stories(
  { machine: 561, mustBePlayed: true },
  {
    'active reels': { sees: 'btn_0' },
    ferns: { forces: ['tigerCoins'], taps: ['btn_4', 'spinBtn'], sees: 'item_0' },
  },
);
