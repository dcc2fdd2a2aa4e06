import { freeSpins } from '../../machine/kit/free-spins.ts';
import { twinkle } from '../../machine/kit/icons.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { meter } from '../../machine/kit/meter.ts';
import { winSoundEnds } from '../../machine/kit/sounds.ts';
import { swapped } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { bigIcon } from '../../machine/reels/tiles.ts';
import { goldenPin, lowerHalf, stickyPins, tallScatter, tallWild } from './sticky-pins.ts';

const [scatter, wild, ball, restingBall, shiningBall] = [1, 2, 14, 28, 32];
const inCorner = { at: { reel: 0, line: 0 }, firstLine: 1 };

/** Balls roll into a meter. Free spins are played on twice as many rows, where tall pins are wild and stay. */
export const m372 = machine(372, {
  icons: { wild, scatter },
  wildIcons: [tallWild, goldenPin],
  // On the small field a wild counts as a scatter, too.
  scatterIcons: [wild, tallScatter],
  fields: [
    { reels: 5, rows: 3, during: 'spin', lines: 25, ...inCorner },
    { reels: 5, rows: 6, during: 'freeSpin', lines: 75, ...inCorner, shape: [0.72, 1] },
  ],
  bigIcons: [bigIcon(tallScatter, 2, { substitute: lowerHalf }), bigIcon(tallWild, 2), bigIcon(goldenPin, 2)],
  pictures: {
    [wild]: 'wild',
    [ball]: 'ball',
    [restingBall]: 'ball',
    [shiningBall]: 'shining-ball',
    [tallScatter]: 'scatter',
    [bigIcon(tallScatter, 2).complexIndex]: 'scatter',
    [bigIcon(tallWild, 2).complexIndex]: 'wild',
    [goldenPin]: 'golden-pin',
    [bigIcon(goldenPin, 2).complexIndex]: 'golden-pin',
  },
  strips: [swapped({ [scatter]: tallScatter, [wild]: tallWild }, { when: ({ next }) => next === 'freeSpin' })],
  anticipation: [
    { icons: [scatter, wild], needs: 3, field: 0 },
    { icons: [tallScatter], needs: 3, field: 1 },
  ],
  winLineOptions: { wildLinesBlink: true },
  features: {
    rollingBalls: twinkle({ icons: [ball], shownAs: { meanwhile: shiningBall, afterwards: restingBall } }),
    strikes: meter({
      name: 'strikes',
      perBet: true,
      icons: [ball],
      during: ['spin', 'freeSpin'],
      prizes: { 50: { bets: 5 }, 100: { bets: 20 } },
    }),
    stickyPins,
    winSoundEnds,
    freeSpins: freeSpins({ count: 7 }),
    megaWin: megaWin(),
  },
});
