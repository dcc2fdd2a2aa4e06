import { expect, test } from 'vitest';
import { clock } from '../../runtime/clock.ts';
import { GameServer, read } from '../../stand-in/testkit.ts';
import { days, seasonAt } from '../../stand-in/time.ts';
import { categoryOf, WidgetsServer } from './server.ts';
import { widgetsStandIn } from './stand-in.ts';

test.each(['getWidgets', 'getSidePanelWidgets'] as const)('%s: widgets stand in the order of their priorities', async (method) => {
  const widgets = ['MES', 'CLANS', 'QUEST_V3'].map((type) => ({ type }));
  const answer = { categories: [{ widgetCategoryType: 'WIDGETS', widgets, widgetsPriorities: { QUEST_V3: 1, MES: 2 } }] };
  const info = await read(WidgetsServer[method], {}, answer);
  expect(categoryOf(info, 'WIDGETS').widgets.map(({ type }) => type)).toEqual(['QUEST_V3', 'MES', 'CLANS']);
});

test.each([
  { day: 16, first: ['DASHES', 'MES', 'TUMBLEFOLD', 'GLIM_HEROES'], why: 'the missions of today, and then what ends next' },
  { day: 20, first: ['TUMBLEFOLD', 'GLIM_HEROES', 'DASHES', 'PLAY_TOGETHER'], why: 'there will be missions tomorrow, too' },
])('on day $day of the month $first come first: $why', async ({ day, first }) => {
  const server = new GameServer(widgetsStandIn);
  server.change((player) => void (player.level = 60));
  server.skip(seasonAt({ days: 28 }).endsAt + days(day + 0.5) - clock.now());
  const { widgets } = categoryOf(await server.ask(WidgetsServer.getWidgets), 'WIDGETS');
  expect(widgets.slice(0, 4).map(({ type }) => type)).toEqual(first);
});
