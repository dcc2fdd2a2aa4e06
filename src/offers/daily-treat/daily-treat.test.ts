import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { clock } from '../../runtime/clock.ts';
import { wait } from '../../runtime/steps.ts';
import { currencyStandIn } from '../../store/balance/stand-in.ts';
import scenes from './calendar.scene.ts';
import { openCalendar } from './calendar.ts';
import { isPageCompleted, isTreatCompleted } from './model.ts';
import { dailyTreat } from './module.ts';
import { type Bonus, type Calendar, isValidCalendar } from './server.ts';
import { dailyTreatStandIn, treatsOf } from './stand-in.ts';
import { treats } from './treats.ts';

/**
 * The cast lets the tests pass a status that the type doesn't know, such as baked.
 */
const bonuses = (...statuses: string[]) =>
  statuses.map((status, bonusIndex) => ({ rewards: [{ skuId: '1', skuData: { amount: 5 } }], status, bonusIndex })) as Bonus[];
/**
 * A page of three by default, the first of two: page(2, ['active']) has two collected bonuses and
 * an active one. What is given in more replaces the defaults.
 */
const page = (collected: number, next: string[], more: Partial<Calendar> = {}): Calendar => ({
  bonuses: bonuses(...Array<string>(collected).fill('collected'), ...next),
  totalPages: 2,
  currentPageIndex: 0,
  pageSize: 3,
  nextBonusCreateTs: 0,
  expirationDateTime: 0,
  isProlonged: false,
  ...more,
});

// The first value is for the page, the second for the calendar. On page 0 of 2 a completed page
// doesn't complete the calendar, unless it is prolonged.
test.each([
  { why: 'fewer bonuses than a page has', calendar: page(2, []), is: [false, false] },
  { why: 'the last one is locked', calendar: page(2, ['locked']), is: [false, false] },
  { why: 'only the last one is left', calendar: page(2, ['active']), is: [true, false] },
  { why: 'the last page', calendar: page(3, [], { currentPageIndex: 1 }), is: [true, true] },
  { why: 'a calendar that goes on', calendar: page(3, [], { isProlonged: true }), is: [true, true] },
  { why: 'pages without bonuses', calendar: page(3, [], { pageSize: 0 }), is: [false, false] },
])('page and calendar are completed: $is, as there is $why', ({ calendar, is }) => {
  expect([isPageCompleted(calendar), isTreatCompleted(calendar)]).toEqual(is);
});

test.each([
  { calendar: undefined, told: 'Calendar dto is null!' },
  { calendar: page(0, []), told: 'Rewards list is not full!' },
  { calendar: page(1, ['baked']), told: 'Bonus status baked is not supported.' },
  { calendar: { ...page(1, []), bonuses: [{ rewards: [undefined], status: 'active', bonusIndex: 0 }] }, told: 'A reward cannot be read' },
  { calendar: page(1, [], { pageSize: -1 }), told: 'Invalid pageSize value -1' },
  { calendar: page(1, []), told: undefined },
])('a calendar that makes no sense is not shown: $told', ({ calendar, told }) => {
  // Keeps the expected complaints out of the output and records them for the check below.
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  expect(isValidCalendar(calendar)).toBe(told === undefined);
  // For a valid calendar this holds whatever was logged; there the line above is the real check.
  expect(errors.mock.calls.flat().join(' ')).toContain(told ?? '');
  errors.mockRestore();
});

test('a treat is collected once a day, and after the last one of a week the next week begins', async () => {
  const server = new GameServer(dailyTreatStandIn, currencyStandIn);
  let now = Date.UTC(2030, 0, 1, 23, 59);
  // The clock reads the variable at each call, so adding to now moves the game's time.
  const time = vi.spyOn(clock, 'now').mockImplementation(() => now);
  const today = () => Math.floor(now / 86_400_000);
  // Six treats in the six days before today, so the one collected next is the seventh and last of
  // its week.
  server.change((player) => Object.assign(treatsOf(player), { since: today() - 6, collected: 6, collectedOn: today() - 1 }));
  const { session, see, tap } = await startGame([dailyTreat], server, scenes);
  // Not awaited, since it doesn't resolve before the popup is closed.
  void openCalendar(session);
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  await tap('collectTreatBtn');
  // Collecting takes a while. The line about the next treat tells that it is done, and the coins
  // are compared after that.
  await expect.poll(async () => (await see('nextTreatTxt')).text).toBe('dailyTreat_next');
  expect(coins()).toBeGreaterThan(before);
  await tap('closeBtn');
  // From 23:59 to 00:01, which is a new day and the first of the second week. The treat collected
  // there is the eighth.
  now += 120_000;
  void openCalendar(session);
  await tap('collectTreatBtn');
  await expect.poll(() => server.change((player) => treatsOf(player).collected)).toBe(8);
  time.mockRestore();
});

test('while the player looks on, a new week takes the place of the old one, and the calendar closes when it has ended', async () => {
  const server = new GameServer(dailyTreatStandIn, currencyStandIn);
  let now = Date.UTC(2030, 0, 1, 23, 59);
  const time = vi.spyOn(clock, 'now').mockImplementation(() => now);
  const today = Math.floor(now / 86_400_000);
  // All seven are collected, the last of them today, so the calendar opens on a full week.
  server.change((player) => Object.assign(treatsOf(player), { since: today - 6, collected: 7, collectedOn: today }));
  const { session, see } = await startGame([dailyTreat], server, scenes);
  const closed = openCalendar(session);
  // The first tile tells which week is on show: taken in the old one, ready in the new. It is
  // polled because the tiles change only after the fade.
  const firstDay = async () => {
    await session.animate(wait(1)); // a frame, for the scene's own animations
    return (await see('rewardTile', 0)).state;
  };
  await expect.poll(firstDay).toBe('taken');
  now += 120_000;
  // The popup stays open here; the refreshed state alone has to bring in the new week.
  await session.get(treats).refresh();
  await expect.poll(firstDay).toBe('ready');
  // Stands for the end of the calendar. If the popup didn't close by itself, the next line would
  // wait in vain.
  session.get(treats).set(undefined);
  await closed;
  time.mockRestore();
});
