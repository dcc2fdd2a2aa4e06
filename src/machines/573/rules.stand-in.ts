import { keptForBet } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { sticky, triggers } from './icons.ts';
import { steps } from './progress-panels.ts';

const panels = keptForBet('panels', () => ({ steps: triggers.map(() => 0) }));
/** Now and then a reel fills with the panda, or two cells with the tiger, which then are one great symbol. */
const stack: Deal = ({ random, grid, rulebook }) => {
  const reel = random.next(grid.length);
  const [icon, rows] = random.chance(0.5) ? [2, 3] : [3, 2];
  const first = random.next(grid[reel]!.length - rows + 1);
  const part = grid[reel]!.slice(first, first + rows);
  if (part.every((each) => rulebook.paying.includes(each))) grid[reel]!.fill(icon, first, first + rows);
};

const collect: Deal = (spin) => {
  if (spin.kind !== 'spin') return;
  const state = panels(spin);
  triggers.forEach((icon, panel) => {
    const before = state.steps[panel]! % steps;
    state.steps[panel] = Math.min(before + spin.find(icon).length, steps);
    if (state.steps[panel] !== steps) return;
    spin.give({ bonus: 'battle' });
  });
};

export const serverRules: ServerRules = {
  features: {
    tallSymbols: {
      always: (spin) => spin.turnsReels && !spin.deal && spin.random.chance(0.12) && stack(spin),
      deals: { tallSymbols: ({ grid }) => [grid[1]!.fill(2), grid[2]!.fill(3, 0, 2)].forEach(() => {}) },
    },
    freeSpins: {
      // Of the two masks only one comes in each series.
      always: (spin) => {
        if (spin.kind === 'spin' && spin.freeSpinsWon) spin.state.freeSpins.mode = spin.random.next(sticky.length);
        if (spin.kind === 'freeSpin') for (const cell of spin.find(...sticky)) spin.set(cell, sticky[spin.state.freeSpins.mode]!);
      },
    },
    // Some two in each series: its popup has promised them.
    masks: { icons: Object.fromEntries(sticky.map((icon) => [icon, 0.009])) },
    progressPanels: {
      icons: Object.fromEntries(triggers.map((icon) => [icon, 0.004])),
      always: collect,
      tell: (spin) => {
        spin.own['progressiveStates'] = panels(spin).steps.map((currentProgress) => ({ currentProgress, progressiveSize: steps }));
        spin.own['panels'] = panels.told(spin);
      },
      deals: {
        progress: ({ grid }) => triggers.forEach((icon, panel) => (grid[1 + 2 * panel]![1] = icon)),
        fullPanel: (spin) => {
          panels(spin).steps[1] = steps - 1;
          spin.grid[2]![1] = triggers[1]!;
        },
      },
    },
  },
};
