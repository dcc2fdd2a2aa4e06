import { fillsMap } from '../../bonus/progress-map/fills-map.stand-in.ts';
import { meterOfBet } from '../../machine/kit/meter.stand-in.ts';
import { iconsOf } from '../../machine/machine.ts';
import { kept, keptForBet } from '../../machine/stand-in/kept.ts';
import { times } from '../../machine/stand-in/reels.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { sum } from '../../runtime/numbers.ts';
import { clover, cloverProgressiveId, cloversNeeded } from './clovers.ts';
import { fewestFields, firstReelWithWilds, gameFieldsProgressiveId } from './game-fields.ts';
import { m396, water } from './machine.ts';
import { potIds, potSizes } from './pots.ts';

const { wild } = iconsOf(m396);
const allFields = m396.fields!.length;
const series = kept('series', () => ({ fields: fewestFields, clovers: 0 }));
/** So many series of free spins have made the pots grow. Each bet has a garden, or small ones would grow the best series of large ones. */
const garden = keptForBet('garden', () => ({ grown: 0 }));

const potsAt = (grown: number) => {
  let left = grown;
  return potIds.map((id) => {
    const progress = Math.min(left, potSizes[id]!);
    left -= progress;
    return { id, progress, size: potSizes[id]!, isFull: progress === potSizes[id] };
  });
};
const fullGarden = sum(potIds.map((id) => potSizes[id]!));

function growPots(spin: ServerSpin): void {
  if (spin.kind !== 'spin' || !spin.freeSpinsWon) return;
  const mine = garden(spin);
  const before = mine.grown % fullGarden; // a full one is sown anew
  mine.grown = before + 1;
  const pots = potsAt(mine.grown);
  const finished = pots.find(({ isFull }, i) => isFull && !potsAt(before)[i]!.isFull);
  if (finished) spin.finishProgressive(finished.id, finished.size);
  series(spin).fields = fewestFields + pots.filter(({ isFull }) => isFull).length;
}

/** The next series finds the pots grown so far. */
const seriesAfter =
  (grown: number): Deal =>
  (spin) => {
    if (spin.kind !== 'spin') return;
    garden(spin).grown = grown;
    spin.winFreeSpins(4);
  };

export const serverRules: ServerRules = {
  plays: (next, state) => times(next === 'freeSpin' ? series({ state }).fields : 1, (field) => field),
  features: {
    wildReels: {
      always: (spin) => {
        if (spin.kind !== 'freeSpin') return;
        const { fields, clovers } = series(spin);
        for (const field of spin.playing)
          for (const lines of spin.fields[field]!.slice(firstReelWithWilds(fields, clovers === cloversNeeded))) lines.fill(wild);
      },
      deals: { wildReels: seriesAfter(potSizes[1]! + 1) },
    },
    progress: {
      deals: {
        barns: fillsMap('BARNS_MAP'),
        fullMeter: (spin) => {
          meterOfBet('progress')(spin).level = 49;
          spin.rulebook.deals['progress']!(spin);
        },
      },
    },
    clovers: {
      icons: { [clover]: 0.03 },
      always: (spin) => {
        const found = spin.find(clover);
        const mine = series(spin);
        if (spin.kind === 'freeSpin') mine.clovers = Math.min(mine.clovers + found.length, cloversNeeded);
        else for (const cell of found) spin.set(cell, water);
        if (spin.kind === 'spin') mine.clovers = 0;
      },
      tell: (spin) => spin.progressive(cloverProgressiveId, { PROGRESS: series(spin).clovers, PROGRESS_SIZE: cloversNeeded }),
      deals: {
        clovers: (spin) => {
          if (spin.kind === 'spin') return spin.winFreeSpins(4);
          series(spin).clovers = cloversNeeded - 1;
          spin.grid[0]![0] = clover;
        },
      },
    },
    pots: {
      always: growPots,
      tell: (spin) => {
        for (const { id, progress, size } of potsAt(garden(spin).grown)) spin.progressive(id, { PROGRESS: progress, PROGRESS_SIZE: size });
        spin.own['gardens'] = garden.told(spin, ({ grown }) => ({ pots: potsAt(grown).map(({ progress }) => progress) }));
      },
      deals: { pot: seriesAfter(potSizes[1]! - 1), allPots: seriesAfter(fullGarden - 1) },
    },
    gameFields: {
      tell: (spin) => {
        const { fields } = series(spin);
        spin.progressive(gameFieldsProgressiveId, { PROGRESS: fields, PROGRESS_SIZE: allFields });
        if (spin.state.freeSpins.left)
          spin.trigger(
            'PROGRESSIVE_FEATURE',
            'GAME_FIELDS',
            times(fields, (field) => field),
          );
      },
    },
  },
};
