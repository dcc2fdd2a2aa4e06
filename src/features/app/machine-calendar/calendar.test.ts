import { expect, test } from 'vitest';
import { GameServer } from '../../../stand-in/testkit.ts';
import { CalendarModel, getDayTargetState, getDayWinState } from './model.ts';
import { CalendarServer } from './server.ts';
import { calendarOf, machineCalendarStandIn, PromotionStarted } from './stand-in.ts';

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
  server.raise(PromotionStarted, { machine: 12, weeks: 1 });
  model.updateCalendarState(await ask());
  const added = model.getNewSpecialDaysAfterPurchase().map(({ month }) => month);
  model.clearPreviousState();
  expect([added, model.getNewSpecialDaysAfterPurchase()]).toEqual([[1, 1, 1], []]);
});
