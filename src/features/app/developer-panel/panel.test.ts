import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { menu } from '../../../lobby/top-bar/menu.ts';
import { StubSettings } from '../../../machine/api.ts';
import { cheatStandIn } from '../cheat/stand-in.ts';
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
