import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { IRemoteAssetsHandler } from '../../../framework/views/view.ts';
import { clock } from '../../../runtime/clock.ts';
import { provide } from '../../../runtime/inject.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { type Card, GlimCards } from '../glim-cards/api.ts';
import { countOf, giveCards } from '../glim-cards/collection.stand-in.ts';
import { paperOf } from '../glim-cards/kit/api.ts';
import { glimCardsV2Module } from '../glim-cards/module.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { albumsStandIn } from '../glim-cards/stand-in.ts';
import { WildCards } from './api.ts';
import { applyTutorial } from './apply-screen.ts';
import { filterFor, offeredCard } from './card-filter.ts';
import { wildCardsModule } from './module.ts';
import { WildCardServer } from './server.ts';
import { giveWildCard, useWildCard, wildCardsOf, wildCardsStandIn } from './stand-in.ts';
import { activeAmong } from './wild-cards.ts';

const screen = 'sceneWildCardApplyPopup@.object';
const second = 1000;

async function play(expirations: readonly number[]) {
  const server = new GameServer(albumsStandIn, wildCardsStandIn);
  const [missing, , ...others] = cardsIn(currentAlbum()); // no set is finished
  server.change((player) => {
    player.level = 20;
    giveCards(player, others, { triggerType: 'TEST' });
    for (const expiresIn of expirations) giveWildCard(player, 'any', clock.now() + expiresIn);
  });
  const game = await startGame([glimCardsV2Module, wildCardsModule], server);
  await skipTutorial(game.session, applyTutorial, 'Local');
  const choose = async () => {
    for (const id of [`${screen}#showMissingBtn`, `${screen}#showMissingBtn`]) await game.tap(id); // and back
    await game.tap('sceneSimpleSmallCard.object#cardIconBtn', 0);
    await game.tap(`${screen}#addToMyAlbumBtn`);
    await game.tap('yesBtn');
  };
  const state = () => server.change((player) => [wildCardsOf(player).held.length, countOf(player, missing!.id)]);
  return { ...game, server, state, choose, missing: missing! };
}

test('a wild card is worth nothing from the moment on at which it expires', () => {
  const cards = [-second, 0, 24 * 3600 * second].map((expiration, i) => ({ id: String(i), type: 'any', expiration }));
  expect(activeAmong(cards, 0).map(({ id }) => id)).toEqual(['2']);
});

test.each([
  ['regular', true, { mode: 'regular', isShowMissingCheckboxActive: true }],
  ['regular', false, { mode: 'onlyRegular', isShowMissingCheckboxActive: true }],
  ['fusion', true, { mode: 'fusion', isHideFullyFusedCheckboxActive: false }],
] as const)('the %s tab of an album (with cards on foil: %s) filters by its own box', (tab, isVisibleFusionTab, filter) => {
  expect(filterFor(tab, { showsMissing: true, hidesFused: false, isVisibleFusionTab })).toEqual(filter);
});

test('a card is offered as the wild card would make it, whatever the player has of it', () => {
  const card = { count: 2, isAvailable: true, shinyVersionInfo: { id: 9, count: 1 } } as Card;
  const missing = { count: 0, isAvailable: false, shinyVersionInfo: { id: 9, count: 0 } } as Card;
  const looks = ([card, missing] as const).flatMap((one) =>
    (['regular', 'fusion'] as const).map((tab) => {
      const offered = offeredCard(one, filterFor(tab, { showsMissing: true, hidesFused: true, isVisibleFusionTab: true }));
      return [paperOf(offered) === 'SHINY', offered.isAvailable, offered.isNew];
    }),
  );
  expect(looks).toEqual([
    [false, true, false],
    [true, true, false],
    [false, true, true],
    [true, true, true],
  ]);
});

test('the card that was missing is in the album, and the wild card is gone', async () => {
  const { session, tap, choose, state } = await play([3600 * second, -second]);
  await expect.poll(() => session.ask(GlimCards.getWildCardsCount)).toBe(1);
  const used = session.ask(GlimCards.openWildCards);
  await tap('chooseBtn');
  await choose();
  await tap('sceneWildCardAddedPopup@.object#okBtn');
  await used;
  expect([state(), await session.ask(WildCards.getActive)]).toEqual([[1, 1], []]); // the expired one lies about
});

test('a choice whose answer is lost is carried out once, and shown when the player comes back', async () => {
  const { session, server, tap, choose, state, missing } = await play([3600 * second]);
  const apply = () => ({ cards: server.change((player) => useWildCard(player, 'wild-1', missing.id)) });
  server.answer(WildCardServer.apply.path, () => {
    apply();
    throw new Unreachable('the answer is lost');
  });
  const used = session.ask(GlimCards.openWildCards);
  await tap('chooseBtn');
  await choose();
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  const afterLoss = state();
  server.answer(WildCardServer.apply.path, apply);
  await used;
  void session.ask(GlimCards.openWildCards);
  await tap('sceneWildCardAddedPopup@.object#okBtn');
  expect([afterLoss, state()]).toEqual([
    [0, 1],
    [0, 1],
  ]);
});

test('who leaves is asked whether they will come back in time, and keeps the wild card', async () => {
  const { session, tap, see, state } = await play([3600 * second]);
  const used = session.ask(GlimCards.openWildCards);
  await tap('chooseBtn');
  await tap(`${screen}#closeBtn`);
  await tap('stayBtn');
  await see(`${screen}#addToMyAlbumBtn`);
  await tap(`${screen}#closeBtn`);
  await tap('leaveBtn');
  await used;
  expect(state()).toEqual([1, 0]);
});

test('a warning that can not be shown keeps nobody on the screen', async () => {
  const { session, tap, state } = await play([3600 * second]);
  session.scope.add(provide(IRemoteAssetsHandler, () => ({ request: async (tag) => tag !== 'WildCard/Expiration' })));
  const used = session.ask(GlimCards.openWildCards);
  await tap('chooseBtn');
  await tap(`${screen}#closeBtn`);
  await used;
  expect(state()).toEqual([1, 0]);
});
