import { kept } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { rangeWithout } from '../../runtime/numbers.ts';
import { letterCount, levels, starsPerLevel } from './star-round.ts';

const route = 'miniGame/stars';
/** The level of each letter, and those that are open. `wanted`: the level that the next ones turn out to be. */
const post = kept('post', () => ({ letters: [] as number[], picked: [] as number[], wanted: 0 }));

function open(spin: ServerSpin): void {
  const mine = post(spin);
  const { letters, picked, wanted } = mine;
  const closed = rangeWithout(letters.length, picked);
  const item = spin.pickOf(closed);
  const other = closed.find((each) => letters[each] === wanted);
  if (other !== undefined) [letters[item], letters[other]] = [letters[other]!, letters[item]!];
  picked.push(item);
  const level = letters[item]!;
  if (picked.filter((each) => letters[each] === level).length < starsPerLevel) return void (spin.state.bonus = route);
  spin.winFreeSpins(levels[level - 1]!.freeSpins, level);
  Object.assign(spin.own, { userSelection: item, userChoices: [...picked], values: [...letters], levelAmount: level, bonusLevel: level });
  mine.wanted = 0;
}

const deal =
  (level: number): Deal =>
  (spin) => {
    spin.rulebook.deals['freeSpins']!(spin);
    post(spin).wanted = level;
  };

export const serverRules: ServerRules = {
  features: {
    starRound: {
      routes: { [route]: open },
      tell: (spin) => {
        const { letters, picked } = post(spin);
        if (spin.state.bonus !== route) return;
        spin.own['choices'] = levels;
        const values = picked.map((item) => letters[item]!);
        Object.assign(spin.own, { userSelection: picked.at(-1) ?? -1, userChoices: [...picked], values, levelAmount: values.at(-1) ?? 0 });
      },
      always: (spin) => {
        // The post comes with the scatters.
        if (spin.kind === 'spin' && spin.state.bonus === route) {
          const all = Array.from({ length: letterCount }, (_, i) => 1 + (i % levels.length));
          Object.assign(post(spin), { letters: spin.random.shuffle(all), picked: [] });
        }
      },
      deals: Object.fromEntries(levels.map((_, i) => [`freeSpins_${i + 1}`, deal(i + 1)])),
    },
  },
};
