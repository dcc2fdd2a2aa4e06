import { expect, test } from 'vitest';
import { RenderTargetNode } from '../../engine/nodes/render-target.ts';
import { popup } from '../../framework/popups/popup.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { closes } from '../../framework/views/view.ts';
import { wallet } from '../../runtime/wallet.ts';
import { read } from '../../stand-in/testkit.ts';
import { PromotionServer } from './server.ts';
import { topPanel } from './top-panel.ts';

test('the balance counts up also while the hall is a still picture behind a popup', async () => {
  const { session, screen, see } = await startGame([], new GameServer());
  await topPanel(session, screen);
  const Game = popup('game.object', { ok: closes('ok', 'OK') }, () => {}, { showing: 'snapshotBack' });
  session.start((me) => me.show(Game));
  await see('ok');
  const still = screen.parent as RenderTargetNode;
  still.isInvalid = false; // it has been drawn
  session.get(wallet).hear({ balance: 7_000_000, level: 1, progress: 0, changes: 1 });
  screen.game.frame(10_000);
  expect([(await see('coinsTxt')).text, still.isInvalid]).toEqual(['7,000,000', true]);
  session.end();
});

test('promotions come as a bare list', async () => {
  expect(await read(PromotionServer.active, {}, [{ id: 7, type: 'SALE' }])).toMatchObject([{ id: '7', type: 'SALE', endsAt: Infinity }]);
});
