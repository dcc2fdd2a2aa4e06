import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { filterWidgetsForMachineCurrency } from './gems.ts';
import type { WidgetCategory } from './server.ts';

const category = (widgetCategoryType: WidgetCategory['widgetCategoryType'], ...types: string[]): WidgetCategory => ({
  widgetCategoryType,
  forcedPanelType: 'NOTHING',
  widgets: types.map((type) => ({ type, clientInfoModel: { availableSections: [] } })),
  widgetsPriorities: {},
});

test.each([
  ['coins: all stay', 'MONEY', { widgetIds: [] }, ['MES,GLIMCARDS_STICKERS', 'CLANS']],
  ['gems: the allowed ones stay', 'GEMS', { widgetIds: ['MES'] }, ['MES', 'CLANS']],
  ['gems, none allowed: the tabs go too', 'GEMS', { widgetIds: ['SNAKES'] }, []],
  ['gems, settings that make no sense: the usual ones stay', 'GEMS', 'nonsense', ['GLIMCARDS_STICKERS', 'CLANS']],
])('%s', async (_, currency, settings, expected) => {
  const server = new GameServer();
  server.answer('settings', () => ({ settings }));
  const { session } = await startGame([], server);
  const info = { categories: [category('WIDGETS', 'MES', 'GLIMCARDS_STICKERS'), category('TABS', 'CLANS')] };
  const { categories } = await filterWidgetsForMachineCurrency(session, info, currency);
  expect(categories.map(({ widgets }) => widgets.map(({ type }) => type).join())).toEqual(expected);
});
