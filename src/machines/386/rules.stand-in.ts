import { cellOf, keyOf } from '../../machine/answer.ts';
import { winJackpot } from '../../machine/kit/jackpots.stand-in.ts';
import { tiersOf } from '../../machine/kit/jackpots.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { elephant, framed, frameReel, giraffe, rows } from './frames.ts';
import { nightScatter, scatter } from './machine.ts';

/** One that stands alone in the middle would be cut off at both ends, unless it has a neighbour. */
function growTall({ grid, random }: ServerSpin): void {
  for (const lines of grid)
    if (!lines.includes(elephant) && lines.every((icon, line) => (icon === giraffe) === (line === 1)))
      lines[random.chance(0.5) ? 0 : 2] = giraffe;
}

/** Each elephant in a frame is worth one jackpot more, from the smallest on. */
function moveIn(spin: ServerSpin): void {
  const { grid, playing, rulebook } = spin;
  if (!spin.turnsReels) return;
  for (const cell of spin.find(elephant)) if (cellOf(cell).reel !== frameReel) spin.set(cell, rulebook.paying.at(-1)!);
  growTall(spin);
  const elephants = framed({ reels: grid, playing }).cells.filter((cell) => spin.iconAt(keyOf(cell)) === elephant);
  for (const tier of Object.keys(tiersOf(rulebook.machine)).slice(0, elephants.length)) winJackpot(spin, tier);
}

const house =
  (...icons: number[]): Deal =>
  ({ grid }) =>
    void (grid[frameReel] = icons);
const plain = 11;

export const serverRules: ServerRules = {
  icons: { [elephant]: 0.03 },
  features: {
    frames: {
      always: moveIn,
      deals: {
        twoNeighbours: house(elephant, giraffe, plain),
        threeNeighbours: house(elephant, giraffe, elephant),
        herd: house(...Array<number>(rows).fill(elephant)),
        tallGiraffes: ({ grid }) => [0, 1, 2].forEach((reel) => grid[reel]!.fill(giraffe)),
      },
    },
    nightScatters: {
      always: (spin) => {
        if (spin.kind === 'freeSpin') for (const cell of spin.find(scatter)) spin.set(cell, nightScatter);
      },
    },
  },
};
