import { rangeWithout, sum } from '../../../runtime/numbers.ts';
import type { Random } from '../../../runtime/random.ts';
import { type BonusRules, playsBonusGame, renamed } from '../../games.stand-in.ts';
import entry from './bonus-games.ts';
import { presentsType } from './types.ts';

/** In bets. The player opens three of them. */
const values = [1, 1, 2, 2, 3, 4, 5, 10];
const picks = 3;

interface Presents {
  readonly values: readonly number[];
  readonly opened: number[];
}

export const presentsInOrder = (): Presents => ({ values, opened: [] });

export const presents = playsBonusGame({
  types: entry.types,
  begin: (random: Random) => ({ values: random.shuffle(values), opened: [] }),
  choices: ({ values, opened }) => rangeWithout(values.length, opened),
  play: ({ opened }, choice) => void opened.push(choice),
  prize: ({ values, opened }) => (opened.length === picks ? { bets: sum(opened.map((item) => values[item]!)) } : undefined),
  tell({ values, opened }, bet) {
    const isOver = opened.length === picks;
    const worth = (item: number) => ({
      itemId: item,
      complete: opened.includes(item),
      rewards: [{ type: 'COINS', value: values[item]! * bet }],
    });
    const told = isOver ? [...values.keys()] : opened;
    return {
      selectedItems: opened.map((itemId) => ({ itemId })),
      combinations: told.map((item) => ({ ...worth(item), combinationId: item })),
      info: { roundId: opened.length, picksLeft: picks - opened.length },
    };
  },
} satisfies BonusRules<Presents>);

// Machines with milestones have once brought presents, too.
renamed(
  {
    OstrevanMilestone: presentsType.own,
    OstrevanMilestoneGlimQuest: presentsType.quest,
    OstrevanMilestone_mfe: `${presentsType.own}_mfe`,
    HalvorineMaas: presentsType.own,
  },
  (game) => 'values' in game,
);
