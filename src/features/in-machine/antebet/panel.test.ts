import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Machines } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { anteBets } from './panel.ts';

test('the panel tells what each ante-bet adds to the base', async () => {
  const game = await startGame([], new GameServer());
  const antebetModels = [{ key: 'quest', value: true, featureName: 'Quest', factor: 25 }];
  const currentBet = () => ({ totalBet: 2500, baseBet: 2000, token: 'a', antebetModels, antebetIsAvailable: true, antebetKeys: [] });
  answer(Machines, { currentBet })(game.session);
  await anteBets(game.session, game.screen);
  expect([(await game.see('anteBetAmountTxt')).text, (await game.see('anteBetPanel')).state]).toEqual(['+500', 'enabled']);
});
