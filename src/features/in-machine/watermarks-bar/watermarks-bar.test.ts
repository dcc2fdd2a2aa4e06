import { expect, test, vi } from 'vitest';
import { filling } from '../../../framework/screen/place.ts';
import { IObservableViewContext } from '../../../framework/screen/where.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { widgetTile } from '../../../framework/widgets/tile.ts';
import { widgets } from '../../../framework/widgets/widget.ts';
import { Machines } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { reaches } from '../../../runtime/observable.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { statusOf } from '../../../stand-in/player.ts';
import { ZERO_MILESTONE } from '../../../store/dash-points/api.ts';
import { dashPointsStandIn } from '../../../store/dash-points/stand-in.ts';
import { barModel } from './bar.ts';
import { defaultSettings, isBetEligible, milestonesProgress, settingsFrom } from './model.ts';
import { watermarksBarModule } from './module.ts';
import { watermarksStandIn } from './stand-in.ts';

test.each([
  [1, 2, 0.33],
  [2, 2, 0.67],
  [0, 2, 0],
  [5, 5, 0.83],
])('%i of %i milestones fill %f of the bar', (reached, all, expected) => {
  const milestones = Array.from({ length: all }, (_, i) => ({ ...ZERO_MILESTONE, isReached: i < reached }));
  expect(milestonesProgress({ milestones })).toBe(expected);
});

test.each([
  ['below', 1000, false],
  ['at the bet that it asks for', 2000, true],
])('a mark does not count %s', (_, bet, expected) => expect(isBetEligible(bet, [1000, 2000, 5000], 2000)).toBe(expected));
test('a machine with small bets only counts with its highest', () => expect(isBetEligible(500, [100, 500], 2000)).toBe(true));

test('settings that are missing or 0 give way to the usual ones', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  expect([undefined, { alertStateThresholdTime: 0 }].map(settingsFrom)).toEqual([defaultSettings, defaultSettings]);
  expect(warn.mock.calls.map(String).join()).toMatch(/No watermarksBar data.*No alertStateThresholdTime data/s);
});

test('with a new level, the mark may count from a higher bet on', async () => {
  const server = new GameServer(watermarksStandIn, dashPointsStandIn);
  server.change((player) => (player.level = 30));
  const { session, leaveLobby } = await startGame([watermarksBarModule], server);
  const bets = { totalBet: 2000, baseTotalBet: 2000, betIndex: 0, totalBets: [2000, 20_000], maxTotalBet: 20_000 };
  answer(Machines, { current: () => ({ machine: 7, ...bets }) })(session);
  leaveLobby();
  const model = session.get(barModel);
  await reaches(session, model, (now) => now?.isEligible === true);
  session.get(wallet).hear(server.change((player) => ((player.level = 120), statusOf(player))));
  expect((await reaches(session, model, (now) => now?.isEligible === false))?.watermark.minBet).toBe(12_000);
});

test('the bar follows the bet, and grows when the reels have stopped', async () => {
  const server = new GameServer(watermarksStandIn, dashPointsStandIn);
  server.change((player) => (player.level = 30));
  const { session, leaveLobby } = await startGame([watermarksBarModule], server);
  const bets = { baseTotalBet: 1, betIndex: 0, totalBets: [1000, 2000], maxTotalBet: 2000 };
  answer(Machines, { current: () => ({ machine: 7, totalBet: 1000, ...bets }) })(session);
  leaveLobby();
  const model = session.get(barModel);
  const first = await reaches(session, model, (now) => now !== undefined);
  session.publish(Machines.betChanged, { totalBet: 2000, ...bets });
  const seen: unknown[] = [first?.isEligible, model.value?.isEligible];
  session.publish(Machines.spinStarted, { machine: 7, bet: 2000 });
  server.spin({ bet: 1000, icons: [5] });
  server.spin({ bet: 2000, icons: [5, 1, 5] });
  await session.delay(0);
  seen.push(model.value?.pass.currentPoints);
  session.publish(Machines.spinEnded, { machine: 7 });
  expect([...seen, model.value?.pass.currentPoints]).toEqual([false, true, 0, 2]);
});

test('the milestones stay open when the list beside the reels moves the bar away', async () => {
  const server = new GameServer(watermarksStandIn, dashPointsStandIn);
  server.change((player) => (player.level = 30));
  const { session, screen, leaveLobby, see, tap, settle } = await startGame([watermarksBarModule], server);
  const bets = { totalBet: 2000, baseTotalBet: 2000, betIndex: 0, totalBets: [2000], maxTotalBet: 2000 };
  answer(Machines, { current: () => ({ machine: 7, ...bets }) })(session);
  leaveLobby();
  const [bar] = await reaches(session, session.get(widgets), (all) => all.length > 0);
  const place = session.at(session.get(IObservableViewContext).viewContext);
  await widgetTile(place, bar!, place.own(filling(screen)));
  await tap('barBtn');
  const popup = await see('milestones');
  place.end();
  await settle();
  expect(popup.isDisposed).toBe(false);
});
