import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpotIndication } from '../../machine/kit/jackpot-indication.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { mirroredReels } from '../../machine/kit/mirrored-reels.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { machine } from '../../machine/machine.ts';
import { toBonus } from '../../machine/steps/bonus.ts';
import { reels } from '../../machine/steps/reels.ts';
import { lines, showWin } from '../../machine/steps/win-lines.ts';

/** The fewer the free spins, the more reels show the same. */
export const waters = [
  { spins: 24, mirrored: 2 },
  { spins: 8, mirrored: 3 },
  { spins: 3, mirrored: 4 },
] as const;
const inWater = (mode: number) => mirroredReels({ during: ['freeSpin'], modes: [mode], counts: { [waters[mode]!.mirrored]: 1 } });

const mirrored = mirroredReels({ during: ['spin'], counts: { 1: 9, 2: 2, 3: 1 } });
const pots = jackpots(usualTiers, { grows: 0.002 });

/** Reels are mirrored in the water. Three scatters lead to the lake, where the player chooses how many. */
export const m559 = machine(559, {
  features: {
    mirroredReels: mirrored,
    calmWater: inWater(0),
    clearWater: inWater(1),
    mirrorWater: inWater(2),
    jackpotIndication: jackpotIndication(),
    jackpots: pots,
    lake: pickBonus({ name: 'lake', open: true, asPrize: true, prizes: waters.map(({ spins }, mode) => ({ freeSpins: spins, mode })) }),
    freeSpins: freeSpins({ count: 3, chosenIn: 'lake', modes: [...waters.keys()] }),
    megaWin: megaWin(),
  },
  flow: {
    MAKE_REQUEST_TO_STOP_SCATTER: [mirrored.show, pots.updateAsync, reels.stop],
    STOP_TO_SCATTER: toBonus(pots.show, showWin, lines.special),
  },
});
