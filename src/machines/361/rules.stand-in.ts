import { cellOf, keyOf } from '../../machine/answer.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { golden, otherWild } from './machine.ts';
import { noWins, withLines } from './side-wins.ts';

const chance = 0.04;

/** A line through three to five reels gets one symbol, and so do some others. */
const change: Deal = (spin) => {
  const { random, rulebook, playing, fields } = spin;
  const field = random.pick(playing)!;
  const lines = rulebook.fieldLines![field]!;
  const onLine = random
    .pick(lines)!
    .slice(0, 3 + random.next(3))
    .map((line, reel) => keyOf({ field, reel, line }));
  const plain = spin.cells.filter((cell) => cellOf(cell).field === field && rulebook.paying.includes(spin.iconAt(cell)));
  const into = random.pick(rulebook.paying.slice(1))!;
  const wanted = new Set([...onLine.filter((cell) => plain.includes(cell)), ...random.sample(plain, fields[field]![0]!.length - 1)]);
  for (const cell of wanted) if (spin.iconAt(cell) !== into) spin.change(cell, into);
};

const sides = kept('side wins', noWins);

export const serverRules: ServerRules = {
  icons: { [golden]: 0.003, [otherWild]: 0.008 },
  features: {
    changeIcon: {
      always: (spin) => spin.kind !== 'bonus' && !spin.deal && spin.random.chance(chance) && change(spin),
      deals: { changeIcon: change },
    },
    sides: {
      afterWins: (spin) => {
        if (spin.kind === 'spin') Object.assign(sides(spin), noWins());
        if (spin.kind !== 'freeSpin') return;
        Object.assign(sides(spin), withLines(sides(spin), spin.lines, spin.state.bet));
      },
      tell: (spin) => {
        spin.own['sideWins'] = { ...sides(spin) };
      },
    },
  },
};
