import { expect, test } from 'vitest';
import { startModule } from '../../../../framework/feature.ts';
import { offer } from '../../../../framework/screen/outlets.ts';
import { GameServer, startGame } from '../../../../framework/testkit.ts';
import { notificationsQueue } from '../../../../lobby/notifications/api.ts';
import { Machines, MachineRightSlot } from '../../../../machine/api.ts';
import { jackpotRepository, Jackpots, poolTypes } from '../../../../machine/progressive-jackpot/api.ts';
import { answer } from '../../../../runtime/bus.ts';
import { personWith } from '../../../../stand-in/people.ts';
import { Announcements, announcementSwitch } from './announcements.ts';
import { betOffers } from './bet-offers.ts';
import { progressiveJackpots } from './module.ts';
import { takePool } from './pools.stand-in.ts';
import { progressiveJackpotStandIn } from './stand-in.ts';

const totalBets = [1000, 5000, 20_000];

async function enter(machine: number) {
  const server = new GameServer(progressiveJackpotStandIn);
  const game = await startGame([], server);
  const { session } = game;
  const asked: object[] = [];
  const bet = { machine, totalBet: 1000, baseTotalBet: 1000, betIndex: 0, totalBets, maxTotalBet: 20_000 };
  answer(Machines, { current: () => bet, changeBet: (_, args) => asked.push(args) > 0 })(session);
  offer(session, MachineRightSlot, game.screen);
  game.leaveLobby();
  await startModule(session, progressiveJackpots);
  return { ...game, server, asked };
}

test('who chooses a bet for the jackpots gets it, or the next higher one, and a bet that is too high yet only tells why', async () => {
  const { tap, see, asked } = await enter(434);
  await tap('sceneBetButton.object#betBtn', 0);
  expect((await see('tooltipTxt', 0)).text).toBe('jackpot_bet_locked');
  await tap('sceneBetButton.object#betBtn', 2);
  await expect.poll(() => asked).toEqual([{ bet: 5000, higherOrEqual: true }]);
});

test.each([
  { totalBet: 60_000, chosen: 'SUPER' },
  { totalBet: 6000, chosen: 'MAJOR' },
  { totalBet: 500, chosen: undefined },
])('a bet of $totalBet plays for $chosen, wherever that stands in the list', ({ totalBet, chosen }) => {
  const betFrom = { SUPER: 50_000, MINOR: 1000, GRAND: 20_000, MAJOR: 5000 };
  const pools = poolTypes.map((type) => ({ type, status: 'OPEN', name: '', prize: 0, betFrom: betFrom[type] }) as const);
  for (const inOrder of [pools, pools.toReversed()])
    expect(betOffers({ pools: inOrder }, totalBets, totalBet).find(({ isChosen }) => isChosen)?.id).toBe(chosen);
});

test('the panel makes room for free spins, and is there again after them', async () => {
  const { session, see, back } = await enter(418);
  await see('collapseBtn');
  await back();
  const seen: boolean[] = [];
  session.on(Jackpots.panelVisibilityChanged, (isVisible) => seen.push(isVisible));
  const rest = { areRespinsActive: false, areAnyBonusesActive: false, areAnyMinigamesActive: false, areAnyModulesMinigameActive: false };
  for (const areFreespinsActive of [true, true, false])
    session.publish(Machines.activities, { ...rest, areFreespinsActive, areAnyPopupsLeft: false, isReelsStopped: true });
  await expect.poll(() => seen).toEqual([false, true]);
});

test('a panel goes when its jackpot is no longer there', async () => {
  const { session, see, back, screen } = await enter(418);
  await see('collapseBtn');
  await back();
  expect(await session.ask(Jackpots.isEnabledForGame, { gameId: 418, jackpotId: 2 })).toBe(true);
  await session.ask(Jackpots.stopRequestor);
  session.get(jackpotRepository).show([]);
  await expect.poll(() => screen.find('collapseBtn')).toBeUndefined();
});

test('a feature that is switched off knows no jackpots', async () => {
  const { session, see } = await enter(418);
  await see('collapseBtn');
  const { feature, jackpots } = session.get(jackpotRepository);
  expect(jackpots.value.games.length).toBeGreaterThan(0);
  feature.disable();
  expect([jackpots.value.games, jackpots.value.jackpots, await session.ask(Jackpots.gameInfo, { gameId: 418 })]).toEqual([
    [],
    [],
    undefined,
  ]);
});

test('who switches the announcements on hears at once who has won, and nothing before', async () => {
  const server = new GameServer(progressiveJackpotStandIn);
  const { session } = await startGame([], server);
  const isOn = session.get(announcementSwitch);
  isOn.value = false;
  server.change(() => takePool(personWith(1_000_007)!, 1, 'MAJOR'));
  await startModule(session, progressiveJackpots);
  const { jackpots } = session.get(jackpotRepository);
  await expect.poll(() => jackpots.value.noData).toBe(false);
  const announced = () => session.get(notificationsQueue).getNotification() !== undefined;
  expect(announced()).toBe(false);
  isOn.value = true;
  await expect.poll(announced).toBe(true);
});

const won = (timestamp: number, amount = timestamp, isMe = false) => ({
  pool: { type: 'MINOR', name: '' } as const,
  winner: { name: '', avatar: 0, amount, timestamp, isMe },
});
const limits = { onStart: 2, inSession: 3, perInterval: 1, intervalMs: 1000 };

test('at the start the player hears of the largest wins since last time, later of the newest, and of none twice', () => {
  const last = { jackpotLastAnnouncement: 10 };
  const announcements = new Announcements(limits, last);
  const told: number[] = [];
  const tell = (now: number) => {
    for (let next = announcements.next(now); next; next = announcements.next(now)) {
      told.push(next.winner.timestamp);
      announcements.shown(next);
    }
  };
  announcements.enqueueAnnouncements([won(5), won(11, 900), won(12, 1), won(13, 500), won(14, 999, true)]);
  tell(0);
  announcements.enqueueAnnouncements([won(13), won(20), won(21)]);
  tell(0);
  announcements.enqueueAnnouncements([won(22)]);
  tell(500); // this interval has had its one
  announcements.enqueueAnnouncements([won(22), won(23)]);
  tell(1500);
  expect([told, last.jackpotLastAnnouncement]).toEqual([[11, 13, 21, 23], 23]);
});
