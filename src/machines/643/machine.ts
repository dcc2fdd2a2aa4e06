import { type Grid, own, type Spin } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { Random } from '../../runtime/random.ts';
import { list, int } from '../../runtime/record.ts';
import { scatterPick } from './scatter-pick.ts';

/** On each reel it stands for one symbol, which so comes in long strips like the pictures of a film. */
export const strip = 12;
export const [wild, scatter] = [0, 1];
const stripSymbols = own('stripSymbols', list(int));

/** Those of the last spin run past, and what the server has not told follows from chance. */
function unrolled(strips: Grid, spin: Spin, random: Random): Grid {
  const symbols = stripSymbols(spin);
  return strips.map((icons, reel) => {
    const symbol = symbols[reel] ?? random.nextInRange(2, strip);
    return icons.flatMap((icon) => (icon === strip ? [symbol, symbol, symbol, symbol] : icon));
  });
}

const random = new Random(); // only for looks

/** A strip that the server has left on the reels stands for the symbol of its reel there, too. */
export function developed(spin: Spin): Partial<Spin> {
  const symbols = stripSymbols(spin);
  const fields = spin.fields.map((grid) =>
    grid.map((icons, reel) => {
      const symbol = symbols[reel] ?? random.nextInRange(2, strip);
      return icons.map((icon) => (icon === strip ? symbol : icon));
    }),
  );
  return { fields, reels: fields[0]! };
}

/** Three projectors roll a film: free spins at double pay, or coins, as the clapper-board says. */
export const m643 = machine(643, {
  icons: { wild, scatter },
  strips: [unrolled],
  converters: [developed],
  drawOrder: [{ icons: [scatter] }, { icons: [wild] }],
  anticipators: { 0: { highlights: [scatter], dims: true } },
  features: {
    freeSpins: freeSpins({ count: 5, chosenIn: 'scatterPick', multiplier: 2 }),
    scatterPick,
    filmStrips: { takes: [strip] },
    megaWin: megaWin(),
  },
});
