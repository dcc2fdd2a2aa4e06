import { expect, test } from 'vitest';
import { BonusGames } from '../../../bonus/api.ts';
import { chipsStandIn } from '../../../bonus/chips/stand-in.ts';
import { holdBonusGame } from '../../../bonus/games.stand-in.ts';
import { miniGamesStandIn } from '../../../bonus/one-click/stand-in.ts';
import { bonusGameStandIn } from '../../../bonus/stand-in.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { answer } from '../../../runtime/bus.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { secondCurrencies } from '../../../store/balance/api.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { InGameStore, InGameStoreMessages } from '../in-game-store/api.ts';
import { MachineCalendar } from './api.ts';
import scenes from './calendar.scene.ts';
import { runCalendar } from './game.ts';
import { CalendarModel, getDayTargetState, getDayWinState } from './model.ts';
import { CalendarServer } from './server.ts';
import { calendarOf, calendars, machineCalendarStandIn, PromotionStarted } from './stand-in.ts';

test.each([
  [['RED', 'SUNDAY'], 'sunday_target', 'sunday_win'],
  [['SUNDAY', 'RED', 'holiday'], 'red_target', 'red_win'],
  [['holiday'], 'default_target', 'win_day'],
])('a day of %j looks like %s, and like %s when it is over', (types, target, win) =>
  expect([getDayTargetState(types), getDayWinState(types)]).toEqual([target, win]),
);

test('the pin walks with the paid spins of its machine, and a coloured day brings one game', async () => {
  const server = new GameServer(machineCalendarStandIn);
  const spin = (machine: number, times: number) => {
    for (let i = 0; i < times; i++) server.spin({ machine });
  };
  await server.change((player) => {
    Object.assign(calendarOf(player, 'fair'), { month: 12, day: 30 });
    calendarOf(player, 'fair').specialDays = [{ month: 12, day: 31, types: ['RED'], isWon: false }];
  });
  spin(585, 10);
  spin(12, 10);
  const ask = () => server.ask(CalendarServer.state, { calendarId: 'fair' });
  const onColour = await ask();
  spin(12, 10);
  const newYear = await ask();
  expect([onColour.pinDayOfMonthId, onColour.miniGame?.type, newYear.pinMonthId, newYear.pinDayOfMonthId]).toEqual([
    31,
    'TinselNuts_mfe',
    1,
    1,
  ]);
});

test('what a promotion has coloured is new until it was shown', async () => {
  const server = new GameServer(machineCalendarStandIn);
  const model = new CalendarModel();
  const ask = () => server.ask(CalendarServer.state, { calendarId: 'fair' });
  model.updateCalendarState(await ask());
  model.savePreviousSpecialDays();
  server.raise(PromotionStarted, { machine: 12, weeks: 1, gameCrazeUntil: 0 });
  model.updateCalendarState(await ask());
  const added = model.getNewSpecialDaysAfterPurchase().map(({ month }) => month);
  model.clearPreviousState();
  expect([added, model.getNewSpecialDaysAfterPurchase()]).toEqual([[1, 1, 1], []]);
});

async function enter(server: GameServer) {
  const game = await startGame([], server, scenes);
  game.leaveLobby();
  const log: string[] = [];
  for (const name of ['startMiniGame', 'noMiniGame', 'finishedMiniGame', 'afterPurchase', 'closed', 'error'] as const)
    game.session.on<unknown>(MachineCalendar[name], () => void log.push(name));
  const running = runCalendar(game.session, calendars.fair);
  return { ...game, log, running };
}
const newServer = () => new GameServer(machineCalendarStandIn, bonusGameStandIn, miniGamesStandIn, chipsStandIn, currencyStandIn);
const at = (server: GameServer, month: number, day: number) =>
  server.change((player) => void Object.assign(calendarOf(player, 'fair'), { month, day }));

test('the pin walks on from where the player has seen it, over the end of the year', async () => {
  const server = newServer();
  at(server, 12, 30);
  const { session, see, tap, running, log } = await enter(server);
  await running;
  at(server, 1, 2);
  const visit = session.ask(MachineCalendar.open);
  const place = async () => [(await see('monthTxt')).text, (await see('pointer')).parent?.id];
  await expect.poll(place).toEqual(['calendar_month_1', 'day_2']);
  await tap('backBtn');
  await visit;
  expect(log).toEqual(['noMiniGame', 'closed']);
});

test('the machine is told what the player has bet on average, as soon as they have played', async () => {
  const server = newServer();
  for (const bet of [1000, 4000]) server.spin({ machine: 12, bet });
  server.spin({ machine: 585, bet: 90_000 });
  const { session, running } = await enter(server);
  const told = session.next(MachineCalendar.averageTotalBetUpdated);
  await running;
  expect(await told).toBe(2500);
});

test('what the player buys in the store of the calendar colours days before their eyes', async () => {
  const server = newServer();
  const { session, tap, see, running, log } = await enter(server);
  await running;
  answer(InGameStore, {
    async visit(me) {
      server.raise(PromotionStarted, { machine: 12, weeks: 1, gameCrazeUntil: 0 });
      me.publish(InGameStoreMessages.closed, { wasSuccessfulPurchase: true });
      await me.ask(MachineCalendar.open); // its way back
    },
  })(session);
  void session.ask(MachineCalendar.open);
  const coloured = async () => {
    const { children } = await see('days');
    return children.filter(({ state }) => state.endsWith('_target') && state !== 'default_target').length;
  };
  await expect.poll(coloured).toBe(4);
  await tap('storeBtn');
  await expect.poll(coloured).toBe(7);
  expect(log).toContain('afterPurchase');
  await tap('backBtn');
  await expect.poll(() => log.at(-1)).toBe('closed');
});

test('a game that waits opens the calendar also where the days say nothing of it', async () => {
  const server = newServer();
  server.change((player) => void holdBonusGame(player, { type: 'TinselNuts_mfe', bet: 100 }));
  server.answer(CalendarServer.state.path, () => ({ pinMonthId: 1, pinDayOfMonthId: 1 }));
  const { see } = await enter(server);
  expect((await see('gameHint')).visible).toBe(true);
});

test('what a game of the calendar has won is in the balance when the player comes back', async () => {
  const server = newServer();
  server.change((player) => void holdBonusGame(player, { type: 'TinselNuts_mfe', bet: 100 }));
  const { session, tap } = await enter(server);
  answer(BonusGames, { play: () => server.change((player) => void grant(player, [item(SkuId.GEMS, 7)])) })(session);
  await tap('backBtn');
  await expect.poll(() => session.get(secondCurrencies).getCurrencyBalance('GEMS')).toBe(7);
});

const failures = {
  'is away': () => {
    throw new Unreachable();
  },
  'talks nonsense': () => ({ specialDays: 'all' }),
};
test.each(Object.entries(failures))(
  'a game that waits opens the calendar, which closes when the server %s, and says so',
  async (_, fail) => {
    const server = newServer();
    server.change((player) => void holdBonusGame(player, { type: 'TinselNuts_mfe', bet: 100 }));
    const { session, see, log, running } = await enter(server);
    await see('gameHint');
    await running;
    server.answer(CalendarServer.state.path, fail);
    session.publish(InGameStoreMessages.closed, { wasSuccessfulPurchase: true });
    await expect.poll(() => log).toEqual(['startMiniGame', 'error', 'closed', 'error']);
  },
);
