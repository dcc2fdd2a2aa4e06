import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../held.stand-in.ts';

export default stories(
  {},
  {
    'an orchard before the free spins': {
      ...playsHeld('OrchardRun', { stops: [3, 6, 10, 14], slid: -1, sector: 0, isOver: false }),
      sees: 'btn_start',
    },
  },
);
