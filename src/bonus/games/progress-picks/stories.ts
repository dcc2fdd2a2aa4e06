import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../held.stand-in.ts';

export default stories(
  {},
  {
    pyramid: { ...playsHeld('SlowSandsPyramid'), taps: ['item_2'], sees: 'item_0' },
    'stairs of a shrine': { ...playsHeld('LanternStairs', { stair: 4, lives: 2, tosses: 3, suns: 2 }), sees: 'btn_toss' },
    'fireflies, before them': { ...playsHeld('FireflyLanterns'), sees: 'btn_start' },
    fireflies: { ...playsHeld('FireflyLanterns', { caught: [0, 2, 2, 4, 1, 0, 2] }), sees: 'btn_touch' },
    nuts: { ...playsHeld('TinselNuts'), taps: ['BN_Nuts_1'], sees: 'BN_Nuts_0' },
    'nuts, the win': {
      ...playsHeld('TinselNuts', { nuts: [0, 1, 2, 3, 4, 5, 6, 7, 8], blows: 6, bets: 12, broken: { id: 1, kind: 5, bets: 8 } }),
      sees: 'btn_close',
    },
    nests: { ...playsHeld('CountingEggs'), taps: ['item_5'], sees: 'item_0', warns: /nests\/item_\d+ lies on/ }, // eggs in a heap
    'help in the nests': { ...playsHeld('CountingEggs'), taps: ['btn_moreInfo'], sees: 'btn_closeHelp' },
  },
);
