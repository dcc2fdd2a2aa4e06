import { expect, test } from 'vitest';
import { Life } from '../../runtime/life.ts';
import { HallItems, type ItemKind } from './items.ts';

const item = (kind: ItemKind, id: string = kind) => ({ kind, id, show() {} });

test('things stand in the order that the operators want, missions first and unnamed kinds last', () => {
  const items = new HallItems();
  const feature = new Life();
  items.put(feature, item('FeatureView'));
  for (const each of [item('DynamicFrame'), item('Banners', 'a'), item('MissionsCenter'), item('Banners', 'b')])
    items.put(new Life(), each);
  const seen = () => items.inOrder.map(({ id }) => id);

  expect(seen()).toEqual(['MissionsCenter', 'a', 'b', 'FeatureView', 'DynamicFrame']);
  items.setupDynamicOrder(['DynamicFrame', 'Banners']);
  items.setupDynamicOrder([]);
  expect(seen()).toEqual(['MissionsCenter', 'DynamicFrame', 'a', 'b', 'FeatureView']);
  feature.end();
  expect(seen()).toEqual(['MissionsCenter', 'DynamicFrame', 'a', 'b']);
});

test('priority orders those of one kind, and what is appended stays behind what was there', () => {
  const items = new HallItems();
  const all = [
    { ...item('DynamicFrame', 'second'), priority: 2 },
    { ...item('DynamicFrame', 'first'), priority: 1 },
    { ...item('Banners', 'appended'), appendAtEnd: true },
    item('Banners', 'ordered'),
  ];
  for (const each of all) items.put(new Life(), each);
  expect(items.inOrder.map(({ id }) => id)).toEqual(['ordered', 'first', 'second', 'appended']);
});
