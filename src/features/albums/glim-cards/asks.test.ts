import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Card } from './album.ts';
import { askClan, asksFrom, cardTrading } from './asks.ts';
import { GlimCards } from './contract.ts';

test('cards that the clan was asked for stay marked until a wait is over', async () => {
  const { session } = await startGame([], new GameServer());
  let from = 0;
  answer(GlimCards, { askForCard() {}, getTimeToNextAsk: () => from })(session);
  const marked = () => [...session.get(cardTrading).requestedCardIds];
  const ask = async (id: number) => (await askClan(session, { albumId: 60, id } as Card), marked());
  const inARow = [await ask(7), await ask(8)];
  from = clock.now() + 1000;
  const last = await ask(9);
  from = 0;
  await asksFrom(session);
  expect([...inARow, last, marked()]).toEqual([[7], [7, 8], [7, 8, 9], []]);
});
