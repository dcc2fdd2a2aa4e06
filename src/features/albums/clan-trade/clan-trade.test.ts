import { expect, test, vi } from 'vitest';
import { IFeatureProvider, startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { IGameSession } from '../../../net/session.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { provide } from '../../../runtime/inject.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { hours } from '../../../stand-in/time.ts';
import { Clans, refreshUserClanStatuses } from '../../clans/clans/api.ts';
import { found } from '../../clans/clans/clans.stand-in.ts';
import { clansStandIn } from '../../clans/clans/stand-in.ts';
import { wallModule } from '../../clans/wall/module.ts';
import { WallTradeServer } from '../../clans/wall/server.ts';
import { wallStandIn, wallTradeStandIn } from '../../clans/wall/stand-in.ts';
import { wallOf } from '../../clans/wall/wall.stand-in.ts';
import type { Card } from '../glim-cards/api.ts';
import { countOf, giveCards } from '../glim-cards/collection.stand-in.ts';
import { askClan, asksFrom, canAskFor, cardTrading } from '../glim-cards/kit/api.ts';
import { glimCardsModule } from '../glim-cards/module.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { albumsStandIn } from '../glim-cards/stand-in.ts';
import ask from './ask.scene.ts';
import { askForCard, convertCardStateToCardModel } from './ask.ts';
import { clanTradeModule } from './module.ts';
import { askForCardsStandIn } from './stand-in.ts';

const [cherries, lemon] = cardsIn(currentAlbum()) as [ReturnType<typeof cardsIn>[number], ReturnType<typeof cardsIn>[number]];

const newServer = () => new GameServer(albumsStandIn, clansStandIn, wallStandIn, wallTradeStandIn, askForCardsStandIn);

async function visit(server = newServer()) {
  const game = await startGame([], server, ask);
  game.session.scope.add(provide(IGameSession, () => ({ userId: String(server.row.id) }) as IGameSession));
  const hidden = [segments.COLLECTIBLES_HIDDEN_MODE, segments.CLAN_UPDATE_VERSION] as readonly number[];
  vi.spyOn(game.session.get(IFeatureProvider), 'isSegmentIdEnabled').mockImplementation((segment) => !hidden.includes(segment));
  for (const module of [glimCardsModule, wallModule, clanTradeModule]) await startModule(game.session, module);
  return { ...game, server };
}

test('the player chooses a card that they lack, and a friend who has it twice gives it to them', async () => {
  const server = newServer();
  const [bo, cy] = [new GameServer(server), new GameServer(server)];
  const clanId = server.change((player) => found({ name: 'Owls' }, player, { id: bo.row.id }, { id: cy.row.id }).id);
  server.change((player) => giveCards(player, [cherries], { triggerType: 'TEST' }));
  const ann = await visit(server);

  const asked = ann.session.run(askForCard);
  await ann.tap('askCardBtn', 0); // the cherries, which they have
  expect((await ann.see('chosenTxt')).text).toBe('clan_trade_choose');
  await ann.tap('askCardBtn', 1);
  await ann.tap('askClanBtn');
  await asked;
  const [order] = ann.server.change(() => wallOf(clanId).orders);
  expect(order).toMatchObject({ itemId: String(lemon.id), by: ann.server.row.id });
  ann.server.skip(hours(2));
  const again = ann.session.run(askForCard);
  await ann.tap('askCardBtn', 1); // the clan knows of it already
  expect((await ann.see('chosenTxt')).text).toBe('clan_trade_choose');
  await ann.tap('closeBtn');
  await again;

  for (const friend of [bo, cy]) friend.change((player) => giveCards(player, [lemon, lemon], { triggerType: 'TEST' }));
  const give = (friend: GameServer) => friend.ask(WallTradeServer.sendItem, { clanId, tradeId: order!.id });
  const lemons = () => [ann.server, bo, cy].map((one) => one.change((player) => countOf(player, lemon.id)));
  const [given, tooLate] = await Promise.allSettled([give(bo), give(cy)]);
  expect([given.status, tooLate.status, lemons()]).toEqual(['fulfilled', 'rejected', [1, 1, 2]]);
  await expect(give(bo)).resolves.toEqual({}); // the answer was lost
  expect(lemons()).toEqual([1, 1, 2]);
});

test('a card counts as asked for once the wish stands on the wall, and until somebody has given it', async () => {
  const { session, see, tap, server } = await visit();
  const invited: string[] = [];
  answer(Clans, { showJoinInvite: (_, { activationSource }) => (invited.push(activationSource), 'CLOSED') })(session);
  const wish = lemon as unknown as Card;
  const marked = () => session.get(cardTrading).requestedCardIds;
  await askClan(session, wish);
  expect([invited, marked()]).toEqual([['WallTrade'], []]);

  const bo = new GameServer(server);
  const clanId = server.change((player) => found({ name: 'Foxes' }, player, { id: bo.row.id }).id);
  await session.run(refreshUserClanStatuses);
  const asked = askClan(session, wish);
  expect((await see('bodyTxt')).text).toBe('clan_trade_asked');
  await tap('leftBtn');
  expect([(await asked)! > clock.now(), marked()]).toEqual([true, [lemon.id]]);
  const later = await visit(server);
  await asksFrom(later.session);
  expect(later.session.get(cardTrading).requestedCardIds).toEqual([lemon.id]);

  bo.change((player) => giveCards(player, [lemon, lemon], { triggerType: 'TEST' }));
  await bo.ask(WallTradeServer.sendItem, { clanId, tradeId: server.change(() => wallOf(clanId).orders[0]!.id) });
  await asksFrom(session);
  expect(marked()).toEqual([]);
});

test('cards can be asked for only while there is a wall for the wish', async () => {
  const { session } = await startGame([glimCardsModule, clanTradeModule], newServer());
  const canAsk = () => canAskFor(session, { isAvailable: false, tradingChannels: ['CLAN_WALL'] } as unknown as Card);
  const before = canAsk();
  const wall = await startModule(session, wallModule);
  await expect.poll(canAsk).toBe(true);
  wall!.end();
  await expect.poll(canAsk).toBe(false);
  expect(before).toBe(false);
});

test('a kind of card that this game does not know is a card all the same', () => {
  const config = {
    id: 1,
    type: 'HOLOGRAM',
    name: 'Moon Pearl',
    rareness: 3,
    albumId: 50,
    imageUrl: '',
    tradingChannels: [],
    didYouKnow: '',
    frameColor: '',
    howToGet: '',
  };
  expect(convertCardStateToCardModel({ config, count: 0, isNew: false })).toMatchObject({ type: 'UNKNOWN', name: 'Moon Pearl', number: 0 });
});
