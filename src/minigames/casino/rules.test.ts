/*
 * Checks the rules of the tables by their numbers. For the wheel and the dice it goes through all
 * outcomes and averages what each place brings back; for baccarat it deals many random rounds
 * instead. Chosen baccarat deals and the text of the win formula follow as single cases.
 */
import { expect, test } from 'vitest';
import { range } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import { baccaratPays, type BetKey, USER_SELECTION } from './baccarat/bets.ts';
import { deal, dealFrom, totalOf, winnersOf } from './baccarat/rules.stand-in.ts';
import { type Places, roulettePlaces, sicBoPlaces, winsAt, winsWith } from './places.ts';
import { winFormula } from './sic-bo/sic-bo.ts';

/** What a chip on each place brings back on average, if all of these are as likely. */
const returnsOf = (places: Places, outcomes: readonly Places[]) =>
  Object.keys(places).map((place) => [place, outcomes.reduce((all, pays) => all + (pays[place] ?? 0), 0) / outcomes.length] as const);
const dice = range(6).map((i) => i + 1);

// The wheel has 37 outcomes, the dice 6 x 6 x 6 = 216. `red` wins on 18 numbers and pays 2, so it
// returns 36 / 37, about 0.97. `triple` wins with 6 throws and pays 32, so it returns 192 / 216,
// about 0.89.
test.each([
  {
    table: 'the wheel',
    returns: returnsOf(
      roulettePlaces,
      range(37).map((number) => Object.fromEntries(winsAt(number).map((place) => [place, roulettePlaces[place]!]))),
    ),
  },
  {
    table: 'the dice',
    returns: returnsOf(
      sicBoPlaces,
      dice.flatMap((a) => dice.flatMap((b) => dice.map((c) => winsWith([a, b, c])))),
    ),
  },
])('every place of $table gives back most of its chips, and never more than them', ({ returns }) => {
  // Compares the offending places with an empty list, so a failure names them with their returns.
  expect(returns.filter(([, back]) => back < 0.8 || back > 1)).toEqual([]);
});

test('baccarat gives back most of its chips, too', () => {
  // A fixed seed, so that each run deals the same rounds and the result can't waver.
  const random = new Random(5);
  const rounds = 60_000;
  const back: Record<BetKey, number> = { player: 0, tie: 0, banker: 0, natural: 0 };
  for (let round = 0; round < rounds; round++) {
    const wins = winnersOf(dealFrom(random));
    for (const key of USER_SELECTION) {
      // On a tie, bets on player and banker are neither won nor lost: they come back once.
      const stays = wins.includes('tie') && (key === 'player' || key === 'banker');
      back[key] += (wins.includes(key) ? baccaratPays[key] : stays ? 1 : 0) / rounds;
    }
  }
  expect(Object.entries(back).filter(([, part]) => part < 0.8 || part > 1)).toEqual([]);
});

/**
 * Deals the given cards in their order. They are written from 1, while `deal` draws from 0, hence
 * the minus one.
 */
const ranked = (...values: readonly number[]) => {
  const pack = values.map((value) => value - 1);
  return deal(() => pack.shift()!);
};
// Cards alternate, player first: 4, 10, 5, 2 gives the player 4 + 5 = 9 and the banker 10 + 2,
// which counts as 2. A fifth or sixth card is a further draw.
test.each([
  { why: 'a natural ends the round', cards: [4, 10, 5, 2], totals: [9, 2], wins: ['player', 'natural'] },
  { why: 'sums wrap at ten, and both sides stand on seven and six', cards: [8, 3, 9, 4], totals: [7, 7], wins: ['tie'] },
  { why: 'the player draws on five, the banker on six after a six', cards: [2, 10, 3, 6, 6, 2], totals: [1, 8], wins: ['banker'] },
  { why: 'the banker stands on three after an eight', cards: [1, 10, 10, 3, 8], totals: [9, 3], wins: ['player'] },
  { why: 'the player stands on six, so the banker draws up to five', cards: [10, 2, 6, 3, 4], totals: [6, 9], wins: ['banker'] },
])('$why', ({ cards, totals, wins }) => {
  const dealt = ranked(...cards);
  // The length shows that no side drew a card too many or too few.
  expect([dealt.length, [totalOf(dealt, 'player'), totalOf(dealt, 'banker')], winnersOf(dealt)]).toEqual([cards.length, totals, wins]);
});

// The factor is rounded to two places, as 1000 / 300 shows; without a chip value there is nothing
// to divide by, and the win stands alone.
test.each([
  { chip: 1000, win: 25_000, formula: '1,000x25=25,000' },
  { chip: 300, win: 1000, formula: '300x3.33=1,000' },
  { chip: 0, win: 500, formula: '500' },
])('a win of $win with chips of $chip reads $formula', ({ chip, win, formula }) => expect(winFormula(chip, win)).toBe(formula));
