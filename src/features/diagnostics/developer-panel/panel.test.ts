import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { menu } from '../../../lobby/top-bar/menu.ts';
import { StubSettings } from '../../../machine/api.ts';
import { type Device, IDevice } from '../../../net/device.ts';
import { one, provide } from '../../../runtime/inject.ts';
import { IAppSettingsProvider } from '../../../runtime/settings.ts';
import { ExternalApi } from '../../../shell/external-api.ts';
import { cheatStandIn } from '../cheat/stand-in.ts';
import { logoutAndClearStorage } from './index.ts';
import { developerPanel } from './module.ts';
import drawn from './panel.scene.ts';

vi.spyOn(console, 'warn').mockReturnValue(); // tests have no pictures

test('a pack of stubs is asked for only when stubs are switched on', async () => {
  const { session, tap, see } = await startGame([developerPanel], new GameServer(cheatStandIn), drawn);
  const settings = session.get(StubSettings);
  const choose = async (...rows: number[]) => {
    const open = session.run(async (me) => me.get(menu).all[0]!.open(me));
    for (const row of rows) {
      await see('itemBtn', row);
      await tap('itemBtn', row);
    }
    await open;
    return { ...settings };
  };
  const stubs = 6;
  expect([await choose(stubs, 3), await choose(stubs)]).toMatchObject([
    { IsGameApiStubEnabled: true, GameApiStubId: '3' },
    { IsGameApiStubEnabled: false, GameApiStubId: '3' },
  ]);
});

test('who logs out and clears the storage starts anew, though the logout ends the session', async () => {
  const { session } = await startGame([], new GameServer());
  const done: string[] = [];
  const device = { edition: 'web', restart: () => done.push('restart') } as unknown as Device;
  session.scope.add(
    one(ExternalApi),
    provide(IDevice, () => device),
    provide(IAppSettingsProvider, () => ({ get: () => undefined, set() {} })),
  );
  vi.stubGlobal('localStorage', { clear: () => done.push('cleared') });
  session.get(ExternalApi).loggedOut.add(() => session.end());
  await logoutAndClearStorage(session.child());
  vi.unstubAllGlobals();
  expect(done).toEqual(['cleared', 'restart']);
});
