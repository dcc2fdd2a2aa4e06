import { fieldsOf, type Machine } from '../machine.ts';
import { kept } from '../stand-in/kept.ts';
import { times } from '../stand-in/reels.ts';
import type { Rules } from '../stand-in/rules.ts';
import { chargeIds, type Settings } from './charges.ts';

const most = chargeIds.length;

export function charges({ icon, prize }: Settings, machine: Machine): Rules {
  const none = () => times(fieldsOf(machine)[0]!.reels, () => 0);
  const mine = kept('charges', () => ({ counts: none() }));
  return {
    icons: { [icon]: 0.02 },
    always: (spin) => {
      if (spin.kind === 'bonus') return;
      const before = mine(spin).counts.includes(most) ? none() : mine(spin).counts;
      const landed = (reel: number) => spin.fields[0]![reel]!.filter((each) => each === icon).length;
      mine(spin).counts = before.map((count, reel) => Math.min(most, count + landed(reel)));
      for (const count of mine(spin).counts) if (count === most) spin.give(prize);
    },
    tell: (spin) => void (spin.own['charges'] = [...mine(spin).counts]),
    deals: {
      charge: ({ grid }) => grid.slice(-3).forEach((lines, i) => (lines[i % lines.length] = icon)),
      chargesFull: ({ grid }) => void grid.at(-1)!.fill(icon),
    },
  };
}
