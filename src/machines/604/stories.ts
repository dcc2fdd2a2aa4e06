import { switchFor } from '../../stand-in/flags.ts';
import { stories } from '../../stand-in/story.ts';

export default stories(
  { machine: 604, given: (player) => switchFor(player, { stories: false }) }, // or people would speak before the reels
  {
    map: { taps: ['btn_map'], sees: 'train_anim', closes: ['btn_backToGame'] },
    mysteryBox: {
      forces: ['missedTrain'],
      taps: ['spinBtn', '//btn_mysteryBox[.//boxLight[@state = "on"]]'],
      sees: 'btn_NotNow',
      closes: ['btn_NotNow'],
    },
  },
);
