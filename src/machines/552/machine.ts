import { cellOf, type Spin } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { cover } from '../../machine/kit/stops.ts';
import { winMultiplier } from '../../machine/kit/win-multiplier.ts';
import { machine } from '../../machine/machine.ts';
import { cannonBallFeature, hitCells, multipliedWin, withBattleWin } from './cannon-balls.ts';
import { cannon } from './cannon.ts';

const wild = 0;
const plain = [7, 8, 9, 10, 11];

/** A keg of powder brings one ball more, and nobody has to be told in a popup. */
const isKegAlone = (spin: Spin | undefined) =>
  spin !== undefined && !spin.combinations.some((each) => each.combinationType === 'FreeSpinReTrigger');

/** A battle in the harbour: the cannon fires a ball in each free spin. */
export const m552 = machine(552, {
  converters: [withBattleWin],
  stops: [cover({ over: [wild], by: plain, cells: (spin) => hitCells(spin).map(cellOf) })],
  winLineOptions: { noWinDelayMs: (spin) => (cannonBallFeature(spin).isActive ? 0 : 200) },
  features: {
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    freeSpins: freeSpins({
      count: 8,
      retrigger: (_mode, spin) => !isKegAlone(spin) && 'slot/popups/freespins/retrigger.object',
    }),
    cannon,
    cannonMultiplier: winMultiplier({ of: multipliedWin, byLuck: false, during: ['freeSpin'] }),
    megaWin: megaWin(),
  },
});
