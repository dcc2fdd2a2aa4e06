import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../../games/held.stand-in.ts';

const offer = { sure: 12, min: 3, max: 30, hidden: 20, level: 2, chosen: -1 };
const hidden = [3, 12, 0, 7, 15, 1, 9, 4, 11, 2, 14, 6, 8, 13, 5, 10];

export default stories(
  {},
  {
    'a genie offers': { ...playsHeld('GenieOffer', offer), sees: 'item_0' },
    'a dive': { ...playsHeld('DeepDive', offer), sees: 'item_0' },
    'lettered piggy banks': {
      ...playsHeld('PiggyLetters', { hidden, picked: [6, 0, 2, 5, 9, 14, 3, 7], declined: 1 }),
      taps: ['item_8'],
      sees: 'item_10',
    },
    'piggy banks, an offer': { ...playsHeld('PiggyLetters', { hidden, picked: [6, 0, 2, 5, 9, 14], declined: 0 }), sees: 'btn_take' },
    'coconuts, an offer': { ...playsHeld('CoconutSmash', { hidden, picked: [6, 0, 2, 5, 9, 14], declined: 0 }), sees: 'btn_take' },
    coconuts: { ...playsHeld('CoconutSmash', { hidden, picked: [6, 0, 2, 5, 9, 14, 3], declined: 1 }), taps: ['item_1'], sees: 'item_8' },
  },
);
