import { expect, test } from 'vitest';
import { Host } from '../../runtime/host.ts';
import { Scope } from '../../runtime/inject.ts';
import { Ended } from '../../runtime/life.ts';
import { Signal } from '../../runtime/signal.ts';
import type { Resources } from './actions.ts';
import { startButtonOnce, startTap, subscribeItems } from './waiters.ts';

const button = () => ({ enabled: false, state: '', tapped: new Signal() });
const holding = (node: ReturnType<typeof button>) => ({ getResource: () => node }) as unknown as Resources;
const host = () => new Host(new Scope('Test'));

test('one press starts every turn of the game, and a wait that was cancelled is none', async () => {
  const [node, wait] = [button(), startButtonOnce('btn_start', ['up', 'dis'])];
  const leaving = host();
  const left = wait(leaving, holding(node), undefined, undefined);
  leaving.end();
  await expect(left).rejects.toBeInstanceOf(Ended);

  const first = wait(host(), holding(node), undefined, undefined);
  expect(node).toMatchObject({ enabled: true, state: 'up' });
  node.tapped.emit();
  const again = await first.then(() => wait(host(), holding(node), undefined, undefined));
  expect([again.userChoose, node.enabled, node.state]).toEqual([0, false, 'dis']);
});

test('items answer taps until the player starts, with a button that nobody wakes or puts to rest', async () => {
  const [start, items, tapped] = [button(), [button(), button()], [] as number[]];
  const unsubscribeItems = subscribeItems(items as never, (item) => tapped.push(item));
  const wait = startTap('btn_start')(host(), holding(start), undefined, undefined);
  items[1]!.tapped.emit();
  start.tapped.emit();
  await wait;
  unsubscribeItems();
  items[0]!.tapped.emit();
  expect([tapped, items.map(({ enabled }) => enabled), start.enabled]).toEqual([[1], [false, false], false]);
});
