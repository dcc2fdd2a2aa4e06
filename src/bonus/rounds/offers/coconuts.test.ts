import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { BonusGames } from '../../api.ts';
import { holdBonusGame } from '../../games.stand-in.ts';
import { bonusGameModule } from '../../module.ts';
import { bonusGameStandIn } from '../../stand-in.ts';
import scene from './coconuts.scene.ts';
import { beach } from './stand-in.ts';

const type = beach.types[0]!;

test('between two smashes the rules can be read', async () => {
  const server = new GameServer(bonusGameStandIn);
  server.change((player) => holdBonusGame(player, { type, bet: 1000 }));
  const { session, see, tap, told } = await startGame([bonusGameModule], server, [scene]);
  session.publish(BonusGames.start, { type, guid: '', skinId: 0, launchMode: 'SLOT_BONUS' });
  for (const node of ['btn_start', 'item_0', 'item_1']) await tap(node);
  const help = await see('interact_item_0');
  await expect.poll(() => [help.enabled, help.state]).toEqual([true, 'up']);
  await tap('interact_item_0');
  await expect.poll(() => told).toContain('bonusInfoPageOpenedEvent');
});
