import { stories } from '../stand-in/story.ts';

const sells = { machine: 698, taps: ['btn_buyFreeSpins'], sees: 'btn_ok' };

export default stories(
  { machine: 7 },
  {
    idle: {},
    payTable: { taps: ['//panel/infoBtn'] },
    outOfCoins: { given: (player) => (player.coins = 0), taps: ['spinBtn'], sees: 'buyBtn', closes: ['closeBtn'] },
    'free spins for sale': sells,
    'free spins bought': { ...sells, taps: ['btn_buyFreeSpins', 'btn_ok'], sees: 'txt_freeSpins' },
  },
);
