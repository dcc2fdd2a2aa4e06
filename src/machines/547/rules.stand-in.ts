import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { milestones, note, progressAfter, reached } from './recital.ts';

const size = milestones.at(-1)!.checkpoint;
const notesInSpin: readonly (readonly [count: number, weight: number])[] = [
  [0, 3],
  [1, 4],
  [2, 3],
  [3, 1],
];
const encore = { chance: 0.07, most: 3 };

const recital = kept('recital', () => ({ progress: 0, before: 0, isSure: false }));
const played = kept('encore', () => ({ more: 0, isSure: false }));

function collect(spin: ServerSpin): void {
  const mine = recital(spin);
  const plain = spin.cells.filter((cell) => isPlain(spin, cell));
  const count = mine.isSure ? 4 : spin.random.weighted(notesInSpin);
  for (const cell of spin.random.sample(plain, Math.min(count, plain.length))) spin.set(cell, note);
  mine.before = mine.progress;
  mine.progress = Math.min(size, mine.progress + spin.find(note).length);
  for (const cell of spin.find(...reached(mine.progress).map(({ id }) => id))) spin.change(cell, spin.rulebook.wild);
}

export const serverRules: ServerRules = {
  features: {
    recital: {
      always: (spin) => {
        if (spin.kind === 'freeSpin') return collect(spin);
        const isSure = spin.deal !== undefined && spin.deal === spin.rulebook.deals['milestones'];
        if (spin.kind === 'spin') Object.assign(recital(spin), { progress: 0, before: 0, isSure });
      },
      tell: (spin) => {
        const { progress, before } = recital(spin);
        if (!spin.state.freeSpins.total) return;
        spin.own['milestoneProgress'] = progressAfter(before, progress - before);
      },
      deals: { milestones: (spin) => spin.rulebook.deals['freeSpins']!(spin) },
    },
    encore: {
      always: (spin) => {
        const mine = played(spin);
        mine.more = 0;
        if (spin.kind !== 'freeSpin' || !(mine.isSure || spin.random.chance(encore.chance))) return;
        mine.isSure = false;
        mine.more = 1 + spin.random.next(encore.most);
        spin.winFreeSpins(mine.more);
      },
      tell: (spin) => {
        const { more } = played(spin);
        if (more) Object.assign(spin.own, { corvaneAdditionalFreeSpins: { amount: more }, freeSpinWon: undefined });
      },
      deals: {
        encore: (spin) => {
          played(spin).isSure = true;
          spin.rulebook.deals['freeSpins']!(spin);
        },
      },
    },
  },
};
