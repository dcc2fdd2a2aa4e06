import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { notificationsQueue } from '../../../lobby/notifications/api.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { giveCards, sendCards } from '../glim-cards/collection.stand-in.ts';
import { refreshAlbums } from '../glim-cards/kit/api.ts';
import { glimCardsV2Module } from '../glim-cards/module.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { albumsStandIn } from '../glim-cards/stand-in.ts';
import { AceMachine } from './api.ts';
import { aceMachineModule } from './module.ts';
import { addSpinResult } from './prizes.ts';
import { produceMspRedDot } from './red-dot.ts';
import { fieldFor } from './screen.ts';
import { AceMachineServer } from './server.ts';
import { aceMachineStandIn, aceSpinsOf } from './stand-in.ts';

const machine = 'sceneAceMachine.object';
const won = 'AceMachine/Popups/WinningScreen/sceneWinningScreen@.object';

async function play(spins: number) {
  const server = new GameServer(albumsStandIn, aceMachineStandIn);
  server.change((player) => {
    player.level = 20;
    switchFor(player, { [segments.COLLECTIBLES]: true });
    aceSpinsOf(player).spins = spins;
  });
  const game = await startGame([glimCardsV2Module, aceMachineModule], server);
  void game.session.ask(AceMachine.open, {});
  await game.see(`${machine}#spinsTxt`);
  const left = () => server.change((player) => aceSpinsOf(player).spins);
  /** Long enough to count as one. */
  const hold = async () => (await game.see(`${machine}#spinBtn`)).press!.held.emit();
  return { ...game, server, left, hold, shown: async () => (await game.see(`${machine}#spinsTxt`)).text };
}

test('one tap is one spin, also when the next comes at once', async () => {
  const { tap, left, shown, settle } = await play(5);
  await tap(`${machine}#spinBtn`);
  await tap(`${machine}#leverBtn`);
  await expect.poll(left).toBe(4);
  await settle();
  expect([left(), await shown()]).toEqual([4, '4']);
});

test('a long tap spins until nothing is left, and then the prizes of the visit are shown once', async () => {
  const { hold, see, tap, settle, tappable, left } = await play(2);
  await hold();
  await see(`${won}#okBtn`);
  await tap(`${won}#okBtn`);
  await settle();
  expect([left(), tappable().some((name) => name.includes('okBtn'))]).toEqual([0, false]);
});

test('a spin without an answer gives the button and the count back', async () => {
  const { server, tap, shown } = await play(3);
  server.answer(AceMachineServer.spin.path, () => {
    throw new Unreachable('nobody answers');
  });
  await tap(`${machine}#spinBtn`);
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  expect(await shown()).toBe('3');
  await tap(`${machine}#spinBtn`); // it can be pressed again
  await tap('sceneGeneralErrorPopup@.object#okBtn');
});

test('aces that come while the machine is open bring their spins, and other cards do not', async () => {
  const { session, server, shown } = await play(1);
  const cards = cardsIn(currentAlbum());
  const come = async (wanted: boolean) => {
    const card = cards.find(({ type }) => (type === 'ACE') === wanted)!;
    server.change((player) => giveCards(player, [card], { triggerType: 'MISSION' }));
    await refreshAlbums(session, [{ albumId: currentAlbum() }]);
  };
  const asked = () => server.calls.filter((path) => path === AceMachineServer.state.path).length;
  const before = asked();
  await come(false);
  const [unchanged, askedForOthers] = [await shown(), asked() - before];
  await come(true);
  await expect.poll(shown).toBe('6');
  expect([unchanged, askedForOthers]).toEqual(['1', 1]); // the panel's icon asks in any case
});

test.each([
  ['its spins lead to the machine', [glimCardsV2Module, aceMachineModule]],
  ['without the machine, the card leads to the album', [glimCardsV2Module]],
])('an ace beside the reels is worth one line: %s', async (_, modules) => {
  const server = new GameServer(albumsStandIn, aceMachineStandIn);
  server.change((player) => (player.level = 20));
  const { session, tap, settle, leaveLobby } = await startGame(modules, server);
  leaveLobby();
  let lines = 0;
  session.on(session.get(notificationsQueue).newNotificationAdded, () => void lines++);
  server.change((player) => sendCards(player, [cardsIn(currentAlbum()).find(({ type }) => type === 'ACE')!], 'SPIN'));
  await tap('sceneOpenedPackPopup@.object#closeBtn');
  await expect.poll(() => lines).toBe(1);
  await settle();
  expect(lines).toBe(1);
});

test('whoever asks for the spins is never left without an answer', async () => {
  const { session, server } = await play(3);
  const told = await session.ask(AceMachine.getSpins, {});
  server.answer(AceMachineServer.state.path, () => {
    throw new Unreachable('nobody answers');
  });
  expect([told, await session.ask(AceMachine.getSpins, {})]).toEqual([3, undefined]);
});

test('prizes that look alike are one line, and one without an amount counts as one thing', () => {
  const prize = (imageName: string, amount: number, packageId = '') => ({ imageName, amount, packageId, skuId: '1' });
  const first = addSpinResult(new Map(), [prize('pack', 3, 'A'), prize('gems', 0), prize('gems', 0)]);
  const all = addSpinResult(first, [prize('pack', 0, 'B')]);
  expect([...all.values()]).toEqual([prize('pack', 4, 'B'), prize('gems', 2)]);
});

test.each([
  ['1234', 'short'],
  ['12,345', 'long'],
  ['123,456,7', 'long'],
  ['123,456,78', 'max'],
])('%s stands in the %s field', (text, field) => {
  expect(fieldFor(text)).toBe(field);
});

test('a red dot needs something that it is for', async () => {
  const { session } = await play(1);
  expect(() => produceMspRedDot(session, {})).toThrow('produceMspRedDot: Invalid red dot options');
  const dot = produceMspRedDot(session, { clan: {}, gift: {} });
  dot.dispose();
  await dot.waitConsumed();
});

test('a spin costs one where the server tells only what it has won', async () => {
  const { server, tap, shown } = await play(5);
  server.answer(AceMachineServer.spin.path, () => ({ reelResults: [0, 1, 2], prizes: [] }));
  await tap(`${machine}#spinBtn`);
  await expect.poll(shown).toBe('4');
});
