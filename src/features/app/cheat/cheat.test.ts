import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { menu } from '../../../lobby/top-bar/menu.ts';
import { cheat } from './module.ts';
import { cheatStandIn } from './stand-in.ts';

test('testers find in the menu who has waited longest for a bonus', async () => {
  const game = await startGame([cheat], new GameServer(cheatStandIn));
  game.session.start(async (me) => me.get(menu).all[0]!.open(me));
  expect((await game.see('bodyTxt')).text).toBe('Tom (31): MEGA_BONUS\nMara (12): SPECIAL_BONUS');
  game.session.end();
});
