import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { provide } from '../../runtime/inject.ts';
import { Refused } from '../../runtime/server.ts';
import { IDynamicConfig } from '../../runtime/settings.ts';
import { type Device, IDevice } from '../device.ts';
import { loginModes } from '../login-modes.ts';
import { explain, refuseInMaintenance } from './failures.ts';

test('in an app that does not restart after a maintenance, the server itself says whether it is over', async () => {
  const { session, tap } = await startGame([], new GameServer());
  const restart = vi.fn<() => void>();
  session.scope.add(
    provide(IDynamicConfig, () => ({ MAINTENANCE_GLOBAL: true })),
    provide(IDevice, () => ({ loginMode: loginModes.STANDALONE, restart }) as unknown as Device),
  );
  const refusal = () => {
    try {
      refuseInMaintenance(session);
    } catch (error) {
      return error;
    }
    return undefined;
  };
  const first = refusal();
  const told = explain(session, first);
  await tap('leftBtn');
  await told;
  expect([first instanceof Refused, restart.mock.calls.length, refusal()]).toEqual([true, 1, undefined]);
});
