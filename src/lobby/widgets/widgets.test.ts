import { expect, test } from 'vitest';
import { read } from '../../stand-in/testkit.ts';
import { categoryOf, WidgetsServer } from './server.ts';

test.each(['getWidgets', 'getSidePanelWidgets'] as const)('%s: widgets stand in the order of their priorities', async (method) => {
  const widgets = ['MES', 'CLANS', 'QUEST_V3'].map((type) => ({ type }));
  const answer = { categories: [{ widgetCategoryType: 'WIDGETS', widgets, widgetsPriorities: { QUEST_V3: 1, MES: 2 } }] };
  const info = await read(WidgetsServer[method], {}, answer);
  expect(categoryOf(info, 'WIDGETS').widgets.map(({ type }) => type)).toEqual(['QUEST_V3', 'MES', 'CLANS']);
});
