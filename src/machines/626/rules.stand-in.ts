import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { sum } from '../../runtime/numbers.ts';
import { placeholderIcons } from './mystery-icons.ts';
import { betUnits, blueTrain, coinMultiplierToIconId, greenTrain } from './trains.ts';

const loads = Object.keys(coinMultiplierToIconId).map((multiplier): [number, number] => [Number(multiplier), Number(multiplier) ** -1.5]);
/** For each cell of a free spin, in which more trains are on their way. */
const [blueInFreeSpins, greenInFreeSpins] = [0.05, 0.015];

const snow = kept('snow', () => ({ cells: {} as Record<string, number>, beneath: {} as Record<number, number> }));

/** They pay once, and once more for each green one. */
function drive(spin: ServerSpin): void {
  if (!spin.turnsReels) return;
  if (spin.kind === 'freeSpin')
    for (const cell of spin.cells.filter((each) => isPlain(spin, each)))
      if (spin.random.chance(blueInFreeSpins)) spin.set(cell, blueTrain);
      else if (spin.random.chance(greenInFreeSpins)) spin.set(cell, greenTrain);
  const carried = spin.find(blueTrain).map((position) => ({ type: 'coinMultiplier', position, value: spin.random.weighted(loads) }));
  spin.values = carried;
  spin.pay((sum(carried.map(({ value }) => value)) / betUnits) * (1 + spin.find(greenTrain).length));
}

const snowfall: Deal = () => {};

/** Each kind of snow hides one symbol, which counts on the lines as if it were seen. */
function snowIn(spin: ServerSpin): void {
  const mine = snow(spin);
  mine.cells = {};
  if (!spin.turnsReels) return;
  const isAskedFor = spin.deal === snowfall;
  if (!isAskedFor && ((spin.deal && spin.kind === 'spin') || !spin.random.chance(spin.kind === 'freeSpin' ? 0.6 : 0.25))) return;
  for (const placeholder of placeholderIcons) {
    const beneath = (mine.beneath[placeholder] = spin.random.pick(spin.rulebook.paying)!);
    const plain = spin.cells.filter((cell) => isPlain(spin, cell) && !(cell in mine.cells));
    for (const cell of spin.random.sample(plain, Math.min(2, plain.length))) {
      mine.cells[cell] = placeholder;
      spin.set(cell, beneath);
    }
  }
}

export const serverRules: ServerRules = {
  icons: { [greenTrain]: 0.008, [blueTrain]: 0.02 },
  features: {
    snowedIn: {
      always: snowIn,
      // All is counted by now.
      tell: (spin) => {
        const { cells, beneath } = snow(spin);
        if (!Object.keys(cells).length) return;
        for (const [cell, placeholder] of Object.entries(cells)) spin.set(cell, placeholder);
        spin.own['mysteryReplacements'] = { ...beneath };
      },
      deals: { snowfall },
    },
    trains: {
      always: drive,
      deals: {
        blueTrains: ({ grid }) => [0, 1, 3].forEach((reel) => (grid[reel]![reel % 3] = blueTrain)),
        greenTrains: ({ grid }) => {
          for (const reel of [0, 2]) grid[reel]![1] = blueTrain;
          for (const reel of [1, 4]) grid[reel]![0] = greenTrain;
        },
        greenTrainAlone: ({ grid }) => void (grid[2]![1] = greenTrain),
      },
    },
  },
};
