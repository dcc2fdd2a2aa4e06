import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { menu } from '../../../lobby/top-bar/menu.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { cheat } from './module.ts';
import { CheatServer } from './server.ts';
import { cheatStandIn } from './stand-in.ts';

test('only testers find in the menu who has waited longest for a bonus', async () => {
  const server = new GameServer(cheatStandIn);
  await expect(server.ask(CheatServer.waiting)).rejects.toMatchObject({ code: 403 });
  server.change((player) => switchFor(player, { [segments.SCF]: true }));
  const game = await startGame([cheat], server);
  game.session.start(async (me) => me.get(menu).all[0]!.open(me));
  expect((await game.see('bodyTxt')).text).toMatch(/^.+ \(1000001\): MEGA_BONUS\n.+ \(1000000\): SPECIAL_BONUS$/);
  game.session.end();
});
