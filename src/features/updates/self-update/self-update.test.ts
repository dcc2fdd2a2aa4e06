import { expect, test } from 'vitest';
import { startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { answer } from '../../../runtime/bus.ts';
import { operators } from '../../../stand-in/operators.ts';
import { DynamicClient } from '../dynamic-client/api.ts';
import { prasSelfUpdate } from './module.ts';

operators({ config: { kill_switch: { enabled: true } } });

test('with the kill switch on, the popup comes back each time it has closed', async () => {
  const { session } = await startGame([], new GameServer());
  const reasons: string[] = [];
  await startModule(session, { ...prasSelfUpdate, when: () => true });
  answer(DynamicClient, { showForceUpdate: (_, { reason }) => void reasons.push(reason) })(session);
  await expect.poll(() => reasons.slice(0, 3)).toEqual(['KILL_SWITCH', 'KILL_SWITCH', 'KILL_SWITCH']);
  session.end();
});
