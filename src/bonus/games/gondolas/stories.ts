/*
 * Opens the game before the choice, midway and at its end; `turned` lists the sectors already won,
 * so two entries lead to the third wheel.
 */
import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../held.stand-in.ts';

/**
 * Five wheels: the end needs five entries in `turned`.
 */
const chosen = { itemId: 1, groupId: 0, numberOfWheels: 5, multiplier: 2 };

export default stories(
  {},
  {
    'the choice': { ...playsHeld('GondolaWheels'), sees: 'item_0' },
    'the third wheel': { ...playsHeld('GondolaWheels', { turned: [1, 3], chosen }), sees: 'spinBtn_2' },
    'the end of a reward': { ...playsHeld('GondolaWheels_mfe', { turned: [1, 3, 0, 7, 2], chosen }, 'MFE_BONUS'), sees: 'btn_backToGame' },
    help: { ...playsHeld('GondolaWheels'), taps: ['btn_moreInfo'], sees: 'btn_closeHelp' },
  },
);
