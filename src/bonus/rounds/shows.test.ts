/*
 * Checks the small calculations behind the rounds with shows: how amounts are split, rounded and
 * formatted, how opened items are sorted into levels, and which state an answer leads to. The
 * functions are called directly with answers written by hand, without a scene or a server.
 */
import { expect, test } from 'vitest';
import { sum } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import { int } from '../../runtime/record.ts';
import { additionalForm, readRoundAnswer } from './api.ts';
import { getSplitedTextProgressiveItemDtos, needOf } from './chains/crystals.ts';
import { levelsOf, type OpenedItem } from './chains/frog-tree.ts';
import { model as frogs } from './chains/frogs.ts';
import { instantWinOf, levelInstantWinOf } from './offers/choices.ts';
import { battleState } from './shows/battle.ts';
import { touchable } from './shows/monsters.ts';
import { formatFor } from './wheels/tigers.ts';

test('the amounts of crystals count in two legs, and all first legs come before the second ones', () => {
  const selectedItems = [
    { id: 4, value: 30 },
    { id: 1, value: 70 },
  ];
  const legs = getSplitedTextProgressiveItemDtos({ selectedItems, roundAmount: 100 }, new Random(5));
  expect(legs.map(({ id }) => id)).toEqual([4, 1, 4, 1]);
  // Each amount counts from 1 to its value, and its second leg has to start where the first one
  // stopped, or the number would jump. Legs i and i + 2 belong to the same crystal.
  expect(legs.slice(0, 2).map(({ start, end }, i) => [start, end === legs[i + 2]!.start, legs[i + 2]!.end])).toEqual([
    [1, true, 30],
    [1, true, 70],
  ]);
  // Compared loosely, as the durations may be fractions that don't add up exactly.
  expect(sum(legs.map(({ duration }) => duration))).toBeCloseTo(3000);
});

// Rounded up, so that the need never looks smaller than it is: 450 - 403.7 = 46.3 gives 47. Past
// the goal it stays 0 and doesn't turn negative.
test.each([
  { goal: 450, totalWin: 403.7, need: 47 },
  { goal: 450, totalWin: 450, need: 0 },
  { goal: 450, totalWin: 520, need: 0 },
])('the dragon needs $need more of $goal after $totalWin', ({ goal, totalWin, need }) => expect(needOf(goal, totalWin)).toBe(need));

// The answer has a flat list here, without subItems. The first frog becomes the root, and the
// others form one level below it, in the order they were told.
test('frogs that are told in a row have been woken by the first one', () => {
  const [gold, jackpot] = [
    { winType: 'SUB_ITEMS', value: 5, id: 0 },
    { winType: 'PROGRESSIVE_JACKPOT', value: 900, id: 2 },
  ];
  const pickedItems = [
    { id: 7, prizeWins: [gold] },
    { id: 3, prizeWins: [jackpot] },
    { id: 4, prizeWins: [gold] },
  ];
  const { currentItem } = frogs(readRoundAnswer({ bonusItemInfo: { pickedItems } }), 'click');
  expect(levelsOf(currentItem!).map((level) => level.map(({ id }) => id))).toEqual([[7], [3, 4]]);
});

test.each([
  ['GOAL', 'NEXT_GOAL'],
  ['goal', 'nextGoal'],
  ['Goal', 'NextGoal'],
])('machines name their values %s or %s', (goal, nextGoal) => {
  const read = additionalForm({ goal: int, nextGoal: int });
  expect(read(readRoundAnswer({ additionalValues: { [nextGoal]: 300, [goal]: 150 } }))).toEqual({ goal: 150, nextGoal: 300 });
});

// Levels go across the branches: 1 comes from frog 3, and 9 and 13 from frog 12, yet they leap
// together. Frog 6 wakes nobody and adds nothing to the last level.
test('frogs leap level by level', () => {
  const frog = (id: number, ...subItems: OpenedItem[]): OpenedItem => ({ id, prizeWins: [], subItems });
  const levels = levelsOf(frog(7, frog(3, frog(1)), frog(6), frog(12, frog(9), frog(13))));
  expect(levels.map((level) => level.map(({ id }) => id))).toEqual([[7], [3, 6, 12], [1, 9, 13]]);
});

// One pick left means the last one is near, except at the start.
test.each([
  { moment: 'start', bonusMaxLevel: 1, isLastPick: false },
  { moment: 'restore', bonusMaxLevel: 1, isLastPick: true },
  { moment: 'click', bonusMaxLevel: 1, isLastPick: true },
  { moment: 'click', bonusMaxLevel: 2, isLastPick: false },
] as const)('with $bonusMaxLevel picks left at "$moment", the last one is near: $isLastPick', ({ moment, bonusMaxLevel, isLastPick }) => {
  expect(frogs(readRoundAnswer({ bonusMaxLevel }), moment)).toMatchObject({ isLastPick, dimmedItems: [] });
});

/**
 * Both spellings are in one object, with different minimums, so the results show which of them was
 * read: -2.5 for the genie, 2.5 for the sea.
 */
const offer = { INSTANT_WIN: 12.9, WIN_RANGE: { min: -2.5, max: 30.4 }, InstantWin: 12.9, WinRange: { min: 2.5, max: 30.4 } };
test('the genie speaks of whole coins, and of two choices only; the sea tells amounts as they come', () => {
  const answer = (userSelection: number) => readRoundAnswer({ userSelection, totalWin: 20.6, bonusLevel: 3, additionalValues: offer });
  // Rounding goes down, also below zero: -2.5 becomes -3, where cutting off the fraction would
  // give -2.
  expect(instantWinOf(answer(1))).toEqual({ instantWin: 12, range: { min: -3, max: 30 }, userSelection: 1, totalWin: 20 });
  expect(() => instantWinOf(answer(-1))).toThrow('UserSelection == -1. It is incorrect!');
  expect(levelInstantWinOf(answer(1))).toMatchObject({ instantWin: 12.9, range: { min: 2.5, max: 30.4 }, totalWin: 20.6, bonusLevel: 3 });
});

// The smaller amount decides the format for both, so that the style doesn't change while the
// number grows: 750 keeps 1,500 written in full, while 1500 makes both use K.
test.each([
  { amount: 1500, multiplier: 2, shown: ['750', '1,500'] },
  { amount: 3000, multiplier: 2, shown: ['1.5K', '3K'] },
])('an amount that grows to $amount counts as $shown', ({ amount, multiplier, shown }) => {
  expect([amount / multiplier, amount].map(formatFor(amount / multiplier))).toEqual(shown);
});

const [grub, imp] = [
  { id: 0, progress: 1 },
  { id: 1, progress: 3 },
];
// The feature starts only at level 2 in these cases, and with nobody waiting there is no chance
// left.
test.each([
  { waiting: [grub], chosen: [imp], level: 1, chance: true, startFeature: false },
  { waiting: [grub], chosen: [imp], level: 2, chance: true, startFeature: true },
  { waiting: [], chosen: [grub, imp], level: 3, chance: false, startFeature: false },
])('with $waiting.length monsters in play at level $level', ({ waiting, chosen, level, ...open }) => {
  const now = touchable({ restoringMonstersItems: waiting, dimmedMonstersItems: chosen, bonusMaxLevel: level });
  expect(now).toMatchObject(open);
  // The imp has been chosen in every case, so it can't be touched again.
  expect(now.monsters[1]).toBe(false);
});

// Kinds 1 and 2 mirror each other: with CONTINUE, one swings the panda and the other the hook.
test.each([
  [0, 'CONTINUE', 'cross'],
  [1, 'CONTINUE', 'panda_swing'],
  [1, 'JACK_WIN', 'hook_fall'],
  [2, 'CONTINUE', 'hook_swing'],
  [2, 'JACK_LOSE', 'panda_fall'],
] as const)('a lantern of kind %i in "%s" plays "%s"', (winType, state, played) => expect(battleState({ winType, state })).toBe(played));
