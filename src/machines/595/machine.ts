import { type Spin, wonFreeSpins } from '../../machine/answer.ts';
import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { machine } from '../../machine/machine.ts';
import { anticipatorLayers } from '../../machine/presentation.ts';
import { freeSpinsSign } from './free-spins-sign.ts';
import { pouches, respinField, superFreeSpins } from './pouches.ts';
import { reelJumpers } from './reel-jumpers.ts';

const [scatter, coin] = [1, 14];
export const joey = 15;
export const coinsNeeded = 5;

/** Coins that lie there when a respin has ended go on by themselves. */
const respinThenCoinGrab = ({ route }: Spin) => route.current === 'reSpin' && route.next === 'coinGrab';

/** Pouches stay on the reels until a boomerang opens them, and joeys pick super free spins. */
export const m595 = machine(595, {
  fields: [
    { reels: 5, rows: 3 },
    { reels: 5, rows: 3 },
  ],
  hasOtherRespins: true,
  plays: [({ kind, route }, spin) => (kind === 'respin' && (spin?.route.next ?? route) === 'reSpin' ? [respinField] : undefined)],
  pictures: { [joey]: 'joey' },
  anticipation: [
    { icons: [scatter], needs: 3, field: 0, priority: 1 },
    { icons: [joey], needs: 3, field: 0, anticipatorId: 1 },
  ],
  anticipators: Object.fromEntries(
    [scatter, joey].map((icon, id) => [
      id,
      { ...anticipatorLayers, path: 'slot/anticipators/reel.object', frameNodeId: `jumper_${id}`, highlights: [icon], dims: true },
    ]),
  ),
  transitions: {
    respinThenCoinGrab: { from: 'stopping', to: 'beginRespins', stage: 'STOP_TO_BEGIN_RESPINS', when: respinThenCoinGrab },
    scatterToBeginFreeSpin: { when: wonFreeSpins }, // joeys may win super free spins within others
  },
  features: {
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    coinGrab: coinGrab({ icon: coin, needs: coinsNeeded, asPrize: true, field: respinField, jackpots: usualTiers }),
    pouches,
    reelJumpers,
    freeSpinsSign,
    superFreeSpins: pickBonus({
      name: 'superFreeSpins',
      picture: '595/closed-pouch',
      prizes: [
        { freeSpins: 12, mode: superFreeSpins },
        { freeSpins: 8, mode: superFreeSpins },
        { bets: 25 },
        { bets: 15 },
        { jackpot: 'minor' },
      ],
      asPrize: true,
    }),
    freeSpins: freeSpins({ modes: [0, superFreeSpins], counter: false }),
    megaWin: megaWin(),
  },
});
