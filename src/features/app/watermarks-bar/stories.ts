import { stories } from '../../../stand-in/story.ts';
import { watermarksOf } from './stand-in.ts';

export default stories(
  { machine: 585, given: (player) => (watermarksOf(player).points = 87), sees: 'watermarksBar' },
  {
    bar: {},
    raiseBet: { taps: ['barBtn'], sees: 'raiseBetTxt' },
    milestones: { taps: ['maxBtn', 'barBtn'], sees: 'milestoneItem', closes: ['closeBtn'] },
    info: { taps: ['watermarksBar/infoBtn'], sees: 'ruleTxt' },
  },
);
