import { keyOf } from '../../machine/answer.ts';
import { columnsIn } from '../../machine/kit/detectors.ts';
import { tellOffered } from '../../machine/kit/offered.stand-in.ts';
import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { spinsByMode } from './larder.ts';
import { placeholder, superStackIcons } from './super-stack.ts';

const choose: Deal = (spin) => {
  const mode = spin.choice in spinsByMode ? spin.choice : 0;
  spin.winFreeSpins(spinsByMode[mode]!, mode);
};

function heap({ random, grid }: ServerSpin, count: number): void {
  for (const reel of random.sample([...grid.keys()], count)) grid[reel]!.fill(placeholder);
}

const placeholders = new WeakMap<ServerSpin, readonly string[]>();

/** Wins are counted with what the placeholder stands for. */
function settle(spin: ServerSpin): void {
  const { kind, random, state } = spin;
  const isFree = kind === 'freeSpin';
  if (!isFree && kind !== 'spin') return;
  const areAllPlain = columnsIn(spin)
    .flat()
    .every((cell) => spin.iconAt(keyOf(cell)) === placeholder || isPlain(spin, keyOf(cell)));
  if (!spin.deal && areAllPlain && random.chance(isFree ? 0.4 : 0.1)) heap(spin, 1 + random.next(isFree ? 4 : 3));
  const found = spin.find(placeholder);
  const icon = isFree ? superStackIcons[state.freeSpins.mode]! : random.pick(superStackIcons);
  for (const cell of found) spin.set(cell, icon);
  // In free spins the client knows what it is, and gets it as it is on the strips.
  if (isFree) placeholders.set(spin, found);
}

export const serverRules: ServerRules = {
  icons: { [placeholder]: 0.03 },
  features: {
    superStack: {
      always: settle,
      afterWins: (spin) => placeholders.get(spin)?.forEach((cell) => spin.set(cell, placeholder)),
      deals: { superStack: ({ grid }) => grid.slice(0, 3).forEach((lines) => lines.fill(placeholder)) },
    },
    larder: {
      tell: tellOffered(
        'larder',
        spinsByMode.map((freeSpins) => ({ freeSpins })),
      ),
      routes: { 'miniGame/larder': choose },
    },
  },
};
