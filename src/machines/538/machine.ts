import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { notes, orbit, respinLight, respinModes } from './coin-grab.ts';
import { skyFrames } from './frames.ts';
import { note, page, planetReels, wholePlanet } from './icons.ts';
import { isLastCoinGrabSpin } from './respin-modes.ts';

export const usualFreeSpins = 10;
const series = freeSpins({
  count: usualFreeSpins,
  endTexts: () => ({ txt_freeSpinsCount: usualFreeSpins }), // also after a series that has grown
});

/** Wilds leave frames in a notebook, which stars fill in every tenth spin. A whole planet holds its reels. */
export const m538 = machine(538, {
  fields: [
    { reels: 5, rows: 3, together: [planetReels] },
    { reels: 5, rows: 3, independent: true, paysNothing: true },
  ],
  hasOtherRespins: true,
  plays: [({ kind, route }) => (kind === 'respin' ? [route === 'coinGrab' ? page : 0] : undefined)],
  bigIcons: [wholePlanet],
  pictures: { [note]: 'note', [wholePlanet.complexIndex]: 'whole-planet' },
  marks: { worth: captions({ icons: [note] }) },
  panel: { total: (spin) => (isLastCoinGrabSpin(spin) ? undefined : spin.total) },
  features: {
    skyFrames,
    orbit,
    coinGrab: notes,
    respinModes,
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    freeSpins: { ...series, freeSpinsRestore: [series.freeSpinsRestore, respinLight] },
    megaWin: megaWin(),
  },
});
