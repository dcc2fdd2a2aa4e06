import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../held.stand-in.ts';

export default stories(
  { isAlone: true },
  {
    'a wheel at the signposts': { ...playsHeld('PinecrestWheel_2'), sees: 'btn_start' },
    'the prizes of a coin grab': { ...playsHeld('PinecrestSuperCoinGrab'), sees: 'btn_start' },
  },
);
