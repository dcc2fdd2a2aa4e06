import type { Grid, Spin } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpotIndication } from '../../machine/kit/jackpot-indication.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { reelsJackpots } from '../../machine/kit/reels-jackpots.ts';
import { machine } from '../../machine/machine.ts';
import { bigIcon } from '../../machine/reels/tiles.ts';
import type { Random } from '../../runtime/random.ts';

const [scatter, coconut, paw] = [2, 13, 12];
/** It hangs over a whole reel of the first field. The second one has no wilds. */
export const expandedWild = 14;
const longWild = bigIcon(expandedWild, 3);
const field = { reels: 5, rows: 3, during: 'always' } as const;

const withoutWilds = (strips: Grid, _spin: Spin, random: Random, field: number): Grid =>
  field === 0 ? strips : strips.map((strip) => strip.map((icon) => (icon === expandedWild ? random.pick([3, 4, 5, 6])! : icon)));

/** Two branches that always play. Each has its own jackpot of coconuts. */
export const m431 = machine(431, {
  fields: [field, field],
  icons: { wild: expandedWild, scatter },
  bigIcons: [longWild],
  pictures: { [coconut]: 'coconut', [paw]: 'paw', [longWild.complexIndex]: 'long-sloth' },
  strips: [withoutWilds],
  panel: { welcome: 'machine_all_games' },
  features: {
    longWild: {},
    jackpotIndication: jackpotIndication(),
    reelsJackpots: reelsJackpots({ minor: 60, major: 300 }, { icon: coconut, byField: [5, 6], grows: 0 }),
    freeSpins: freeSpins(),
    trails: machineGame({ name: 'trails', type: 'TigerTrails', icon: paw }),
    megaWin: megaWin(),
  },
});
