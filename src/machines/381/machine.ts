import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { meter } from '../../machine/kit/meter.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { swapped } from '../../machine/kit/strips.ts';
import { nudgingWilds } from '../../machine/kit/wild-reels.ts';
import { machine } from '../../machine/machine.ts';
import { stackWilds, wildMultipliers } from './stack-wilds.ts';

const [scatter, coin, nudgingWild] = [1, 2, 15];
/** The scatter of free spins. */
export const nightScatter = 18;

/** Two guests turn whole reels wild and multiply all wins. Every 250 coins the cellar opens. */
export const m381 = machine(381, {
  wildIcons: Object.keys(wildMultipliers).map(Number),
  scatterIcons: [nightScatter],
  anticipation: [{ icons: [scatter, nightScatter], needs: 3 }],
  pictures: { [coin]: '381-drop', [nightScatter]: 'night-scatter', 16: 'vampire', 17: 'mist' },
  strips: [swapped({ [scatter]: nightScatter }, { when: ({ next }) => next === 'freeSpin' })],
  features: {
    stackWilds,
    cellar: meter({ name: 'cellar', perBet: true, icons: [coin], prizes: { 250: { bonus: 'coffins' } } }),
    coffins: pickBonus({ name: 'coffins', asPrize: true, picture: '381/coffin', prizes: [10, 15, 20, 30, 60].map((bets) => ({ bets })) }),
    nudgingWilds: nudgingWilds({ icon: nudgingWild, during: ['freeSpin'] }),
    nightScatters: {},
    freeSpins: freeSpins(),
    megaWin: megaWin(),
  },
});
