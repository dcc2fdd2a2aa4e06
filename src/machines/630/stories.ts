import { stories } from '../../stand-in/story.ts';

export default stories(
  { machine: 630 },
  { 'free spins on sale': { taps: ['btn_buyFreeSpins'], sees: 'txt_price', closes: ['btn_close'] } },
);
