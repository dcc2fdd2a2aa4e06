import { range, rangeWithout, sum } from '../../../runtime/numbers.ts';
import type { Random } from '../../../runtime/random.ts';
import { typesIn } from '../../games.stand-in.ts';
import { playsRound } from '../round.stand-in.ts';
import entries from './bonus-games.ts';
import { neighbours, pads } from './pond.ts';

const typesWith = typesIn(entries);

// --- crystals for a dragon ------------------------------------------------------------------------------------------

const goals = [150, 300, 450, 600, 750, 900];
/** With so many points, all of them count so many times. */
const multipliers = [[900, 4], [600, 3], [300, 2]] as const; // prettier-ignore
const [crystalCount, blows, brokenByOne, pointsPerBet] = [9, 5, 3, 100];
interface Cave {
  readonly rounds: { readonly picked: readonly number[]; readonly values: readonly number[] }[];
}
const pointsAfter = ({ rounds }: Cave, count: number) =>
  sum(rounds.slice(0, count).flatMap(({ picked, values }) => picked.map((item) => values[item]!)));
const goalFor = (points: number) => goals.find((goal) => goal > points) ?? goals.at(-1)!;
const hoardOf = (cave: Cave) => {
  const points = pointsAfter(cave, cave.rounds.length);
  return (points / pointsPerBet) * (multipliers.find(([from]) => points >= from)?.[1] ?? 1);
};
const tellCave = (cave: Cave, bet: number, before: number) => ({
  bonusMaxLevel: blows - cave.rounds.length,
  amount: pointsAfter(cave, cave.rounds.length),
  additionalValues: {
    goal: goalFor(pointsAfter(cave, before)),
    nextGoal: goalFor(pointsAfter(cave, cave.rounds.length)),
    maxGoal: goals.at(-1),
    previousValue: pointsAfter(cave, before),
    win: Math.round(hoardOf(cave) * bet),
  },
});

export const cave = playsRound<Cave>({
  types: typesWith('CrystalHoard'),
  begin: () => ({ rounds: [] }),
  choices: () => range(crystalCount),
  play({ rounds }, choice, random) {
    const others = random.sample(
      range(crystalCount).filter((item) => item !== choice),
      brokenByOne - 1,
    );
    rounds.push({ picked: [choice, ...others], values: range(crystalCount).map(() => 10 * random.nextInRange(1, 9)) });
  },
  prize: (game) => (game.rounds.length === blows ? { bets: hoardOf(game) } : undefined),
  restore: (game, bet) => ({ ...tellCave(game, bet, game.rounds.length), userChoices: game.rounds.map(({ picked }) => picked[0]) }),
  click(game, bet) {
    const { picked, values } = game.rounds.at(-1)!;
    const told = (items: readonly number[]) => items.map((id) => ({ id, value: values[id] }));
    return {
      ...tellCave(game, bet, game.rounds.length - 1),
      userSelection: picked[0],
      levelAmount: sum(picked.map((item) => values[item]!)),
      bonusItemInfo: { pickedItems: told(picked), dimmedItems: told(rangeWithout(crystalCount, picked)), restoringItems: [] },
    };
  },
});

// --- a pond: golden frogs wake their neighbours ---------------------------------------------------------------------

/** In bets, from the grand one to the mini one, and how often each swims in the pond. */
const jackpots = [[0, 150, 1], [1, 40, 6], [2, 15, 40], [3, 8, 90]] as const; // prettier-ignore
const coins = [1, 1, 1, 2, 2, 2, 3, 4];
const [picksInPond, goldenFrogs, goldBets, mostWoken] = [4, 4, 1, 3];
interface Prize {
  readonly winType: 'COINS' | 'PROGRESSIVE_JACKPOT' | 'SUB_ITEMS';
  readonly value: number;
  readonly id: number;
}
/** Which pads one opened, in the order in which it came to them: `from` is the pad whose frog has leapt there. */
interface Leap {
  readonly pad: number;
  readonly from: number;
}
interface Pond {
  readonly prizes: readonly Prize[];
  readonly picks: Leap[][];
}
const openIn = ({ picks }: Pond) => picks.flat().map(({ pad }) => pad);
const pondWin = (pond: Pond) => sum(openIn(pond).map((pad) => pond.prizes[pad]!.value));

function leapFrom(pond: Pond, root: number, random: Random): Leap[] {
  const leaps: Leap[] = [{ pad: root, from: -1 }];
  const isOpen = (pad: number) => openIn(pond).includes(pad) || leaps.some((leap) => leap.pad === pad);
  for (const { pad } of leaps) {
    if (pond.prizes[pad]!.winType !== 'SUB_ITEMS') continue;
    for (const next of random.sample(
      neighbours[pad]!.filter((other) => !isOpen(other)),
      mostWoken,
    ))
      leaps.push({ pad: next, from: pad });
  }
  return leaps;
}
const itemIn = ({ prizes }: Pond, pad: number, bet: number, subItems: object[] = []): object => {
  const { value, ...prize } = prizes[pad]!;
  return { id: pad, prizeWins: [{ ...prize, value: value * bet }], subItems };
};
const treeOf = (pond: Pond, leaps: readonly Leap[], root: number, bet: number): object =>
  itemIn(
    pond,
    root,
    bet,
    leaps.filter(({ from }) => from === root).map(({ pad }) => treeOf(pond, leaps, pad, bet)),
  );
const tellPond = (pond: Pond, bet: number) => ({
  bonusMaxLevel: isPondOver(pond) ? 0 : picksInPond - pond.picks.length,
  totalWin: pondWin(pond) * bet,
});
const closedIn = (pond: Pond) => rangeWithout(pads.length, openIn(pond));
const isPondOver = (pond: Pond) => pond.picks.length === picksInPond || closedIn(pond).length === 0;

export const pond = playsRound<Pond>({
  types: typesWith('FrogPond'),
  begin(random) {
    const [id, value] = random.weighted(jackpots.map((jackpot) => [jackpot, jackpot[2]] as const));
    const [otherId, otherValue] = jackpots.at(-1)!;
    return {
      prizes: random.shuffle<Prize>([
        { winType: 'PROGRESSIVE_JACKPOT', id, value },
        { winType: 'PROGRESSIVE_JACKPOT', id: otherId, value: otherValue },
        ...range(goldenFrogs).map((): Prize => ({ winType: 'SUB_ITEMS', id: 0, value: goldBets })),
        ...coins.map((bets): Prize => ({ winType: 'COINS', id: 0, value: bets })),
      ]),
      picks: [],
    };
  },
  choices: closedIn,
  play: (game, choice, random) => void game.picks.push(leapFrom(game, choice, random)),
  prize: (game) => (isPondOver(game) ? { bets: pondWin(game) } : undefined),
  restore: (game, bet) => ({
    ...tellPond(game, bet),
    userChoices: game.picks.map(([root]) => root!.pad),
    bonusItemInfo: { restoringItems: openIn(game).map((pad) => itemIn(game, pad, bet)), pickedItems: [], dimmedItems: [] },
  }),
  click(game, bet) {
    const leaps = game.picks.at(-1)!;
    const dimmed = isPondOver(game) ? closedIn(game) : [];
    return {
      ...tellPond(game, bet),
      userSelection: leaps[0]!.pad,
      bonusItemInfo: {
        pickedItems: [treeOf(game, leaps, leaps[0]!.pad, bet)],
        dimmedItems: dimmed.map((pad) => itemIn(game, pad, bet)),
        restoringItems: [],
      },
    };
  },
});
