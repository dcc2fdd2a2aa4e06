/*
 * Plays the wheels on one stored ride: the first play keeps the choice, each later one adds a
 * sector to `turned`, and the prize falls due when `turned` is as long as the chosen number of
 * wheels. Sums and wins are worked out anew from these two fields, so nothing else has to be kept
 * in step.
 */
import { sum } from '../../../runtime/numbers.ts';
import { playsBonusGame } from '../../games.stand-in.ts';
import entry from './bonus-games.ts';

const sectors = [1, 3, 2, 5, 1, 4, 2, 10];
/**
 * Pairs of sector and weight. The weight is one over the prize, so 10 has a tenth of the weight of
 * a 1, and a turn brings 8 / 3.88, about 2.06, on average.
 */
const chances = sectors.map((multiplier, sector) => [sector, 1 / multiplier] as const);
/** Few wheels that count much, or many that count once: on average all bring the same. */
const choices = [
  { numberOfWheels: 2, multiplier: 5 },
  { numberOfWheels: 5, multiplier: 2 },
  { numberOfWheels: 10, multiplier: 1 },
];
const mysteries = [...choices, { numberOfWheels: 3, multiplier: 3 }, { numberOfWheels: 4, multiplier: 3 }];
/**
 * The index just past the open choices: `choices[3]` is undefined, which sends `play` to the draw
 * from `mysteries`.
 */
const mystery = choices.length;
/** Nobody learns from it what the mystery is. */
const hidden = { ...choices[0], itemId: mystery, groupId: 1 };

interface GondolaRide {
  readonly turned: number[];
  chosen?: { readonly itemId: number; readonly groupId: number; readonly numberOfWheels: number; readonly multiplier: number };
}
const sumOf = ({ turned }: GondolaRide) => sum(turned.map((sector) => sectors[sector]!));

export const gondolas = playsBonusGame<GondolaRide>({
  types: entry.types,
  begin: () => ({ turned: [] }),
  choices: ({ chosen }) => (chosen ? [0] : [0, 1, 2, mystery]),
  play(ride, choice, random) {
    if (ride.chosen) ride.turned.push(random.weighted(chances));
    else ride.chosen = { itemId: choice, groupId: Number(choice === mystery), ...(choices[choice] ?? random.pick(mysteries)!) };
  },
  // Sectors 1 and 3 on two wheels at 5 bring (3 + 5) * 5 = 40 bets.
  prize: (ride) => (ride.turned.length === ride.chosen?.numberOfWheels ? { bets: sumOf(ride) * ride.chosen.multiplier } : undefined),
  tell(ride, bet, choice) {
    const { chosen, turned } = ride;
    const { numberOfWheels = 0, multiplier = 0 } = chosen ?? {};
    const last = turned.at(-1);
    // After the last turn the round stays at the last wheel: 5 of 5 gives 5, not 6.
    return {
      info: {
        averageBet: bet,
        choiceItems: [...choices.map((offer, itemId) => ({ itemId, groupId: 0, ...offer })), hidden],
        wheelMultipliers: [...new Set(mysteries.map((offer) => offer.multiplier))],
        sectors,
        roundId: chosen ? Math.min(turned.length + 1, numberOfWheels) : 0,
        spinsLeft: numberOfWheels - turned.length,
        restoredBaseMultiplier: multiplier,
        multiplierSum: sumOf(ride),
        totalWin: sumOf(ride) * multiplier * bet,
        ...(choice !== undefined && last === undefined && { choiceItemDto: chosen }),
        ...(last !== undefined && { wheelItemDto: { sector: last, multiplier: sectors[last] } }),
      },
    };
  },
});
