import { expect, test, vi } from 'vitest';
import { inboxOf } from '../../features/shared/in-app-messages/stand-in.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { Pictures } from '../../framework/views/pictures.ts';
import { clock } from '../../runtime/clock.ts';
import { ordersOn } from '../../stand-in/sales.ts';
import { days, seasonAt } from '../../stand-in/time.ts';
import { OffersServer } from '../personal-offers/server.ts';
import { personalOffersStandIn } from '../personal-offers/stand-in.ts';
import { ChoosePromo } from './api.ts';
import { nextStop, noTicks, stopBefore, tick } from './choices.ts';
import { choosePromo } from './module.ts';
import { PromoServer } from './server.ts';
import { promoStandIn } from './stand-in.ts';

// Silences console.warn for the whole file; no test here looks at the warnings.
vi.spyOn(console, 'warn').mockReturnValue();

test.each([
  { limit: 1, taps: ['a', 'b'], ticked: ['b'], ok: true, why: 'the tick moves' },
  { limit: 3, taps: ['a', 'b', 'c', 'd'], ticked: ['a', 'b', 'c'], ok: true, why: 'a fourth is refused' },
  { limit: 3, taps: ['a', 'b'], ticked: ['a', 'b'], ok: false, why: 'one is missing' },
  { limit: 2, taps: ['a', 'a'], ticked: [], ok: false, why: 'a second tap takes it back' },
])('of $limit: $why', ({ limit, taps, ticked, ok }) => {
  // A tap asks for the opposite of the present state, just as the popup does, so a second tap on
  // the same choice takes the tick away.
  const end = taps.reduce((ticks, id) => tick(ticks, id, !ticks.ticked.includes(id), limit), noTicks);
  expect(end).toEqual({ ticked, okBtnEnabled: ok, mascotBtnEnabled: ticked.length === 0 });
});

test('the arrows go column by column, and stop at the ends', () => {
  // Five columns of 200 in a window of 500 can scroll to 500 at most. From 100 the right edge is
  // at 600, so the next column is the fourth and the stop is 800 - 500 = 300. From 500 leftwards,
  // column 2 starts at 400.
  const stops = [0, 100, 300, 500].map((scroll) => nextStop(scroll, 500, 200, 5));
  expect([stops, [500, 400, 0].map((scroll) => stopBefore(scroll, 200))]).toEqual([
    [100, 300, 500, 500],
    [400, 200, 0],
  ]);
});

test('a player votes once, or leaves it to the mascot', async () => {
  const server = new GameServer(promoStandIn);
  server.change((player) => ((player.level = 10), (inboxOf(player).logins = 3)));
  const { session, tap, see } = await startGame([choosePromo], server);
  // The popup refuses to open without its background, and any value but undefined will do. Once is
  // enough: the second opening ends at the check for an earlier vote, before it gets to the
  // picture.
  vi.spyOn(session.get(Pictures), 'get').mockResolvedValueOnce({} as never);
  const votes: unknown[] = [];
  session.on(ChoosePromo.voted, ({ isMascotChoice }) => votes.push(isMascotChoice));
  const first = session.ask(ChoosePromo.open, { message: undefined });
  await see('mascotBtn');
  await tap('mascotBtn');
  await tap('doneBtn');
  // The elements are evaluated in order, so the second opening is asked for only after the first
  // popup has closed. The single true shows that one vote was published.
  expect([await first, await session.ask(ChoosePromo.open, { message: undefined }), votes]).toEqual(['CLOSED', 'WAS_NOT_SHOWN', [true]]);
});

test('the winner is on sale for who has voted, also when they have voted for the next one first', async () => {
  const server = new GameServer(promoStandIn, personalOffersStandIn);
  server.change((player) => ((player.level = 10), (inboxOf(player).logins = 3)));
  const vote = async () => {
    const { poll } = await server.ask(PromoServer.poll);
    // An empty list with the mascot flag is a full vote, so the test needs to know none of the
    // choices.
    await server.ask(PromoServer.vote, { pollId: poll!.pollId, choiceIds: [], isMascotChoice: true });
  };
  const isOnSale = async () => {
    const { offers } = await server.ask(OffersServer.trigger, { triggerId: 'USER_LOGIN', offerTypeIds: [] });
    return offers.some(({ templateId }) => templateId === 'voted');
  };
  await vote();
  const before = await isOnSale();
  server.skip(days(7));
  // The new vote comes before the look at the offers: it must not push out the winner of the poll
  // before.
  await vote();
  expect([before, await isOnSale()]).toEqual([false, true]);
});

test('the winner that a player was shown on a Sunday is still theirs on Monday', async () => {
  const server = new GameServer(promoStandIn, personalOffersStandIn);
  server.change((player) => ((player.level = 10), (inboxOf(player).logins = 3)));
  const onSale = () => server.change((player) => ordersOn(player, 'VOTED_PROMOTION').map(({ items }) => items));
  const sundays: unknown[] = [];
  const mondays: unknown[] = [];
  for (let weeks = 0; weeks < 5; weeks++) {
    const { poll } = await server.ask(PromoServer.poll);
    await server.ask(PromoServer.vote, { pollId: poll!.pollId, choiceIds: [], isMascotChoice: true });
    // Lands half a day before the end of the season after the one voted in, wherever in the week
    // the loop stands.
    server.skip(seasonAt({ days: 7 }).endsAt + days(6.5) - clock.now());
    await server.ask(OffersServer.trigger, { triggerId: 'USER_LOGIN', offerTypeIds: [] });
    sundays.push(...onSale());
    // Three quarters of a day crosses the season's end by a quarter. No trigger is sent after it,
    // so what is on sale now must stem from Sunday's visit.
    server.skip(days(0.75));
    mondays.push(...onSale());
  }
  // Without this count the comparison below would also hold if nothing had been on sale on either
  // day.
  expect(sundays).toHaveLength(5);
  expect(mondays).toEqual(sundays);
});

test('who was shown a winner on a Sunday gets the next one in the middle of the week, and once', async () => {
  const server = new GameServer(promoStandIn, personalOffersStandIn);
  server.change((player) => ((player.level = 10), (inboxOf(player).logins = 3)));
  // One visit: the player votes first and then logs in, and the result tells whether a voted
  // promotion is among the offers.
  const come = async () => {
    const { poll } = await server.ask(PromoServer.poll);
    await server.ask(PromoServer.vote, { pollId: poll!.pollId, choiceIds: [], isMascotChoice: true });
    const { offers } = await server.ask(OffersServer.trigger, { triggerId: 'USER_LOGIN', offerTypeIds: [] });
    return offers.some(({ templateId }) => templateId === 'voted');
  };
  await come();
  server.skip(seasonAt({ days: 7 }).endsAt + days(6.5) - clock.now());
  const sunday = await come();
  // From half a day before the season's end this leads two and a half days into the next one. The
  // further two days stay within that same season, where the winner must not be offered again.
  server.skip(days(3));
  const wednesday = await come();
  server.skip(days(2));
  expect([sunday, wednesday, await come()]).toEqual([true, true, false]);
});

test('a poll without an end stays open until the player has voted', async () => {
  const server = new GameServer(promoStandIn);
  const [background, choices] = ['ChoosePromo/square', [{ id: 'coins' }, { id: 'gems' }]];
  // The answer leaves out the end, so the popup's wait for it must not finish ahead of the tap.
  server.answer('poll', () => ({ poll: { pollId: '1', choicesLimit: 1, background, choices } }));
  // The popup only checks that an answer came, so an empty one counts as a vote taken.
  server.answer('vote', () => ({}));
  const { session, tap } = await startGame([choosePromo], server);
  vi.spyOn(session.get(Pictures), 'get').mockResolvedValueOnce({} as never);
  const shown = session.ask(ChoosePromo.open, { message: undefined });
  await tap('mascotBtn');
  await tap('doneBtn');
  expect(await shown).toBe('CLOSED');
});

test('a poll that names no limit takes one vote', async () => {
  const server = new GameServer(promoStandIn);
  const votes: unknown[] = [];
  server.answer('poll', () => ({ poll: { pollId: '1', background: 'ChoosePromo/square', choices: [{ id: 'coins' }, { id: 'gems' }] } }));
  server.answer('vote', () => ({}));
  const { session, tap } = await startGame([choosePromo], server);
  vi.spyOn(session.get(Pictures), 'get').mockResolvedValueOnce({} as never);
  session.on(ChoosePromo.voted, (vote) => votes.push(vote));
  const shown = session.ask(ChoosePromo.open, { message: undefined });
  // One tick must be enough to enable the OK button, which happens only if the missing limit is
  // read as 1.
  await tap('choiceBtn');
  await tap('okBtn');
  await tap('doneBtn');
  expect([await shown, votes]).toMatchObject(['CLOSED', [{ isMascotChoice: false }]]);
});
