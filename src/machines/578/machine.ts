import { firstTimePopup } from '../../machine/kit/first-time-popup.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { danceFloor, mirrorBall, waitsForLastReel } from './dance-floor.ts';

/** A mirror ball on every reel wins a jackpot, as far as the floor is lit. Higher bets light all of it. */
export const m578 = machine(578, {
  fields: [{ reels: 5, rows: 5 }],
  winLineOptions: { noWinDelayMs: 100 },
  anticipation: [
    { icons: [mirrorBall], needs: Infinity, from: 4, possibleIconsAmountPerReels: [1, 1, 1, 1, Infinity], when: waitsForLastReel },
  ],
  features: {
    danceFloor,
    jackpots: jackpots(
      { mini: 10, minor: 30, major: 100, grand: 400 },
      {
        fallsByLuck: false,
        icons: [mirrorBall],
        scene: (tier) => `slot/popups/jackpotWin/scene_jackpot_${tier}.object`,
        winCount: { from: 0.25, ms: 2000 },
      },
    ),
    freeSpins: freeSpins({ count: 10 }),
    megaWin: megaWin(),
    intro: firstTimePopup({ scene: 'slot/popups/Intro/scene@.object', pages: ['machine_floor_balls', 'machine_floor_bet'] }),
  },
});
