import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { executeAction } from '../../framework/user-actions.ts';
import { type Device, IDevice } from '../../net/device.ts';
import { provide } from '../../runtime/inject.ts';
import { userActions } from './module.ts';

test.each([
  { on: 'a phone', hasStore: true, does: 'opens its store' },
  { on: 'the web', hasStore: false, does: 'loads the page anew' },
])('whoever taps "update" on $on $does', async ({ hasStore, does }) => {
  const { session } = await startGame([userActions], new GameServer());
  const done: string[] = [];
  const updates = hasStore ? { updates: { openStore: () => void done.push('opens its store') } } : {};
  session.scope.add(provide(IDevice, () => ({ ...updates, restart: () => void done.push('loads the page anew') }) as unknown as Device));
  await executeAction(session, { action: 'UPDATE_GLIMMERBAY_VERSION', actionData: '', id: '', source: 'IN_APP' });
  expect(done).toEqual([does]);
});
