/*
 * Checks the rules of the round one by one, with plain values and without a game or a server.
 * Moments are passed in as numbers, so no test has to wait for time to pass. Several of the
 * helpers remember earlier calls, and there the order of the inputs is part of the test.
 */
import { expect, test } from 'vitest';
import { attention } from './beside.ts';
import { fillSlots, getProgressAmount, HintHighlights, isEligible, MissClicks, newItems } from './model.ts';
import { RequestQueue } from './requests.ts';
import { caseOf, isSolved } from './round.ts';
import { roundClock } from './screen.ts';
import { spotsIn, rooms, things } from './study.ts';

const betRanges = [
  { from: 1000, probability: 0 },
  { from: 5000, probability: 0.2 },
];

// 5000 is a quarter of the highest bet, 20 000, and fills 25; 10 000 is both the prediction and
// half of the highest. 4000 falls into the range from 1000, whose probability is 0, so it fills
// nothing at all.
test.each([
  { bet: 4000, eligible: false, fill: 0, why: 'nothing is collected in this range' },
  { bet: 5000, eligible: true, fill: 25, why: 'the range begins with its bet' },
  { bet: 10_000, eligible: true, fill: 50, why: 'what we expect of the player is half' },
  { bet: 30_000, eligible: true, fill: 100, why: 'more than the highest is full' },
])('a bet of $bet fills the indicator to $fill: $why', ({ bet, eligible, fill }) => {
  const bets = { betRanges, betPerSpinPrediction: 10_000, betIndicatorMax: 20_000 };
  expect([isEligible(bets, bet), getProgressAmount({ totalBet: bet }, bets)]).toEqual([eligible, fill]);
});

test('six things share four slots, and the others stay when one is found', () => {
  const first = fillSlots([undefined, undefined, undefined, undefined], ['a', 'b', 'c', 'd', 'e', 'f']);
  // `c` is gone, so its slot takes `e`, the first thing that has no slot yet. In the last call `e`
  // stays third instead of moving to the front.
  const second = fillSlots(first, ['a', 'b', 'd', 'e', 'f']);
  expect([first, second, fillSlots(second, ['e'])]).toEqual([
    ['a', 'b', 'c', 'd'],
    ['a', 'b', 'e', 'd'],
    [undefined, undefined, 'e', undefined],
  ]);
});

test('only what spins have brought since is new', () => {
  const item = (id: string, collected = false, found = false) => ({ id, collected, found });
  // `2` was collected before, and `3` is already found, so only `1` counts as new.
  expect(newItems([item('1'), item('2', true), item('3')], [item('1', true), item('2', true), item('3', true, true)])).toEqual([
    item('1', true),
  ]);
});

test('a queue drops what follows a failure, and goes well again with the next run', async () => {
  const queue = new RequestQueue();
  const log: string[] = [];
  queue.onError.add(() => void log.push('failed'));
  const task = (name: string, isDone: boolean) => async () => (log.push(name), isDone);
  expect(await queue.wait()).toBe(true);
  for (const [name, isDone] of [
    ['a', true],
    ['b', false],
    ['c', true],
  ] as const)
    queue.add(task(name, isDone));
  // `b` tells false, so `c` is dropped without running. The failure stays the answer of `wait`
  // until `d` is added.
  expect([await queue.wait(), await queue.wait()]).toEqual([false, false]);
  queue.add(task('d', true));
  expect([await queue.wait(), log]).toEqual([true, ['a', 'b', 'failed', 'd']]);
});

test('the clock of a round tells whole seconds, the last ten of them loudly, and calls for a hint once', () => {
  const seen: string[] = [];
  const node = (name: string) => ({
    set state(state: string) {
      seen.push(`${name}_${state}`);
    },
  });
  const time = {
    set text(text: string) {
      seen.push(text);
    },
  };
  const view = { time, timer: node('timer'), timerSounds: node('sounds'), alert: node('alert'), bubble: node('bubble') };
  const show = roundClock(view as never);
  // Shows a moment, then empties `seen` and returns what it held, so each entry below lists only
  // what that call changed. 9999 ms reads as 00:09, and 9100 is still the same second, so it
  // changes nothing.
  const told = (ms: number, hints: number) => (show(ms, hints), seen.splice(0));
  expect([told(10_000, 1), told(9999, 1), told(9100, 1), told(8500, 0), told(8000, 1), told(-5, 1), told(-900, 1)]).toEqual([
    ['00:10', 'timer_static'],
    ['00:09', 'alert_5secLeft', 'timer_10secLeft', 'sounds_10secLeftSound'],
    [],
    ['00:08', 'timer_10secLeft', 'sounds_10secLeftSound'],
    [],
    ['00:00', 'timer_10secLeft', 'sounds_10secLeftSound'],
    [],
  ]);
  told(20_000, 1);
  expect(told(8000, 1)[1]).toBe('bubble_showBublbe');
});

test('hinted things shine again every three seconds, until they are found', () => {
  const highlights = new HintHighlights();
  highlights.handle('7', 0);
  highlights.handle('9', 2000);
  // A thing is due after more than 3000 ms, so 3000 itself is too early. Shining at 3001 starts
  // the wait of `7` again: at 5500 only 2499 ms have passed for it, but 3500 for `9`.
  expect([highlights.due(3000), highlights.due(3001), highlights.due(5500)]).toEqual([[], ['7'], ['9']]);
  highlights.stopHandling('7');
  expect(highlights.due(60_000)).toEqual(['9']);
});

test('so many misses within the time are too many, and are counted anew', () => {
  const misses = new MissClicks(3, 1000);
  // 900 lies 1050 ms before 1950, too long ago to count with it. So 1950, 1960 and 1970 make the
  // three, and 1980 begins a new count.
  expect([0, 900, 1950, 1960, 1970, 1980].map((now) => misses.miss(now))).toEqual([false, false, false, false, true, false]);
});

test('whoever changes the bet again and again is called once', () => {
  const mayCall = attention();
  expect([0, 2000, 4999, 8000].map(mayCall)).toEqual([true, false, false, true]);
});

test('every thing has its place in both rooms', () => {
  for (const room of Object.values(rooms)) {
    const spots = spotsIn(room);
    expect([...spots.keys()].sort()).toEqual([...things].sort());
    const [width, height] = room.size;
    // A place may begin up to 20 beyond the left or top edge. The name stands in the compared pair
    // so that a failure tells which thing it was.
    for (const [thing, { x, y }] of spots) expect([thing, x > -20 && x < width && y > -20 && y < height]).toEqual([thing, true]);
  }
});

test.each([
  { told: { itemsFound: 20, cycleNumber: 1 }, shown: { itemsFound: 20, cycleNumber: 1 }, isOver: false, why: 'the case goes on' },
  { told: { itemsFound: 50, cycleNumber: 1 }, shown: { itemsFound: 50, cycleNumber: 1 }, isOver: true, why: 'it is solved' },
  { told: { itemsFound: 0, cycleNumber: 2 }, shown: { itemsFound: 50, cycleNumber: 1 }, isOver: true, why: 'the next one has begun' },
])('after a round the player sees $shown: $why', ({ told, shown, isOver }) => {
  const known = { storyId: 'study', itemsFound: 40, itemsTotal: 50, cycleNumber: 1 };
  const end = { roundReward: { basePrize: 1, bonusByTime: 0 }, story: { ...known, ...told } };
  // When the server already tells case 2 with 0 found, the player still sees case 1 filled up to
  // 50 of 50.
  const story = caseOf(end, known);
  expect([story, isSolved(story)]).toEqual([{ ...known, ...shown }, isOver]);
});
