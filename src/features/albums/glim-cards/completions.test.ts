import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { Refused } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { skuOf } from '../../../store/rewards/api.ts';
import { holdBonus, userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { giveCards, sendCards } from './collection.stand-in.ts';
import { summed } from './completions.ts';
import { GlimCards } from './contract.ts';
import { glimCardsV2Module } from './module.ts';
import { givePackage } from './packs.stand-in.ts';
import { packTutorial } from './packs.ts';
import { cardsIn, currentAlbum, oldAlbum } from './seasons.stand-in.ts';
import { albumsStandIn } from './stand-in.ts';

const setPopup = 'sceneFinishSet@.object#checkBtn';
/** All cards of the first sets but their last ones. */
const nearlyFull = (sets: number) => cardsIn(currentAlbum()).filter((_, i) => i < sets * 10 && i % 10 !== 9);

/**
 * Starts a game for a player at level 20. `given` runs before the game starts, so what it hands
 * out is already in the album and no message about it reaches the running game. `coins` asks the
 * server anew at each call.
 */
async function play(given: (server: GameServer) => unknown) {
  const server = new GameServer({ ...albumsStandIn, ...userBonusStandIn });
  server.change((player) => (player.level = 20));
  given(server);
  const game = await startGame([glimCardsV2Module], server);
  const coins = () => server.change((player) => player.coins);
  return { ...game, server, coins };
}

test('the last card of a set pays once the player collects, and what they have not seen waits in the lobby', async () => {
  const { server, coins, tap, see, settle, tappable, leaveLobby, returnToLobby } = await play((one) =>
    one.change((player) => giveCards(player, nearlyFull(1), { triggerType: 'TEST' })),
  );
  // Nine cards of the first set, places 0 to 8, are held by now; `slice(9, 10)` below is the
  // tenth, which fills it.
  const before = coins();
  server.change((player) => sendCards(player, cardsIn(currentAlbum()).slice(9, 10), 'MISSION'));
  await tap('sceneOpenedPackPopup@.object#closeBtn');
  await see(setPopup);
  // Taken while the popup is up but not yet tapped. The current album only holds its prize as a
  // bonus, so this has to be 0.
  const unpaid = coins() - before;
  leaveLobby();
  returnToLobby();
  await tap(setPopup);
  await settle();
  const paid = coins() - before;
  // A second return finds nothing left to collect: the coins stay at `paid` and no button remains.
  returnToLobby();
  await settle();
  expect([unpaid, paid > 0, coins() - before, tappable()]).toEqual([0, true, paid, []]);
});

type Game = Awaited<ReturnType<typeof play>>;
const lastCard = cardsIn(currentAlbum()).slice(9, 10);
/**
 * `sendCards` also tells the game about the card, while `giveCards` only puts it into the album.
 */
const comes = ({ server }: Game) => server.change((player) => sendCards(player, lastCard, 'MISSION'));
test.each<[string, (game: Game) => unknown]>([
  ['beside the reels', (game) => (game.leaveLobby(), comes(game))],
  [
    'above the open album',
    async (game) => {
      // Not awaited, because the card has to arrive while the album is still open.
      void game.session.ask(GlimCards.open, { source: 'TEST' });
      await game.see('sceneGCAlbum@.object#titleTxt');
      comes(game);
    },
  ],
  [
    'out of a pack',
    async ({ session, server, tap }) => {
      // Uses `giveCards`, so the receipts reach the game only as the answer to the reveal and not
      // a second time as a message of their own.
      server.answer('packages/reveal', () => ({ cards: server.change((player) => giveCards(player, lastCard, { triggerType: 'TEST' })) }));
      await skipTutorial(session, packTutorial, 'Local');
      void session.ask(GlimCards.openPacks, { triggerSource: 'TEST' });
      await tap('openBtn');
      await tap('packBtn');
    },
  ],
])('the last card of a set pays it once %s', async (_, arrives) => {
  const game = await play((one) =>
    one.change((player) => {
      giveCards(player, nearlyFull(1), { triggerType: 'TEST' });
      givePackage(player, 'SILVER', 'TEST');
    }),
  );
  const { coins, tap, settle, returnToLobby, tappable } = game;
  const before = coins();
  await arrives(game);
  await tap('sceneOpenedPackPopup@.object#closeBtn');
  await tap(setPopup);
  await settle();
  const paid = coins() - before;
  returnToLobby();
  await settle();
  // Looks only for the set popup, since other scenes, such as the album, may still have buttons.
  expect([paid > 0, coins() - before, tappable().filter((name) => name.includes('FinishSet'))]).toEqual([true, paid, []]);
});

test('sets that are finished together share a popup, and each is paid', async () => {
  const { server, coins, tap, settle, tappable } = await play((one) =>
    one.change((player) => giveCards(player, nearlyFull(2), { triggerType: 'TEST' })),
  );
  const before = coins();
  const cards = cardsIn(currentAlbum());
  // Places 9 and 19 close the first and the second set in one message. The server holds a bonus
  // for each, yet a single tap has to clear both.
  server.change((player) => sendCards(player, [cards[9]!, cards[19]!], 'MISSION'));
  await tap('sceneOpenedPackPopup@.object#closeBtn');
  await tap(setPopup);
  await settle();
  const stake = coins() - before;
  expect([stake > 0, tappable()]).toEqual([true, []]);
});

test('a prize that cannot be collected is safe, and comes again', async () => {
  const { server, coins, tap, settle, returnToLobby } = await play((one) =>
    one.change((player) => giveCards(player, nearlyFull(1), { triggerType: 'TEST' })),
  );
  const before = coins();
  // Bound before the spy replaces `send`; otherwise the mock would call itself without end.
  const send = server.send.bind(server);
  const refusing = vi
    .spyOn(server, 'send')
    .mockImplementation((call) => (call.path.endsWith('collect') ? Promise.reject(new Refused('collect', 500, 500)) : send(call)));
  server.change((player) => sendCards(player, cardsIn(currentAlbum()).slice(9, 10), 'MISSION'));
  await tap('sceneOpenedPackPopup@.object#closeBtn');
  await tap(setPopup);
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  const unpaid = coins() - before;
  // From here on collecting works again, so the prize that was refused can be paid on the next
  // return to the lobby.
  refusing.mockRestore();
  await settle();
  returnToLobby();
  await tap(setPopup);
  await settle();
  expect([unpaid, coins() > before]).toEqual([0, true]);
});

test('of two sets that are finished together, one is paid although the other has to wait', async () => {
  const { server, coins, tap, settle, returnToLobby } = await play((one) =>
    one.change((player) => giveCards(player, nearlyFull(2), { triggerType: 'TEST' })),
  );
  const log = [coins()];
  const send = server.send.bind(server);
  // Counts collect calls alone, as `++asked` runs only after the path has matched. The first
  // passes, the second is refused.
  let asked = 0;
  const refusing = vi
    .spyOn(server, 'send')
    .mockImplementation((call) =>
      call.path.endsWith('collect') && ++asked === 2 ? Promise.reject(new Refused('collect', 500, 500)) : send(call),
    );
  const cards = cardsIn(currentAlbum());
  server.change((player) => sendCards(player, [cards[9]!, cards[19]!], 'MISSION'));
  await tap('sceneOpenedPackPopup@.object#closeBtn');
  await tap(setPopup);
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  log.push(coins());
  refusing.mockRestore();
  await settle();
  returnToLobby();
  await tap(setPopup);
  await settle();
  log.push(coins());
  // Coins must rise at each step: above 0 at the start, then by the set that was paid at once,
  // then by the one that had to wait.
  expect(log.map((now, i) => now > (log[i - 1] ?? 0))).toEqual([true, true, true]);
});

test('a prize is found by its record, whatever the server calls its type', async () => {
  const { server, coins, tap, settle } = await play((one) =>
    one.change((player) => giveCards(player, nearlyFull(1), { triggerType: 'TEST' })),
  );
  const send = server.send.bind(server);
  // Renames the type only in what the game is told about its bonuses; the record the server holds
  // stays as it was, and so do all other answers.
  vi.spyOn(server, 'send').mockImplementation(async (call) => {
    const told = await send(call);
    if (call.path !== 'bonuses') return told;
    const { bonuses } = told.payload as { bonuses: object[] };
    return { ...told, payload: { bonuses: bonuses.map((bonus) => ({ ...bonus, bonusType: 'ALBUM_SET_DONE' })) } };
  });
  const before = coins();
  server.change((player) => sendCards(player, cardsIn(currentAlbum()).slice(9, 10), 'MISSION'));
  await tap('sceneOpenedPackPopup@.object#closeBtn');
  await tap(setPopup);
  await settle();
  expect(coins()).toBeGreaterThan(before);
});

test('a prize that is held for an old album is paid, once', async () => {
  // Held directly, because finishing a set of the old album pays at once and never leaves a bonus.
  // The id follows the rule that `giveCards` reads back with `setId % 100`: album number times
  // 100, plus the set's place counted from 1.
  const info = { collectiblesAlbumId: oldAlbum, collectiblesAlbumRunNumber: 1, collectiblesSetId: oldAlbum * 100 + 1 };
  const { coins, tap, settle, tappable, returnToLobby } = await play((one) =>
    one.change((player) => void holdBonus(player, 'COLLECTIBLES_SET', [skuOf(SkuId.COINS, 5000)], info)),
  );
  const before = coins();
  await tap(setPopup);
  await settle();
  returnToLobby();
  await settle();
  expect([coins() - before, tappable()]).toEqual([5000, []]);
});

test('what differs in more than its amount stays apart in the prize of several sets', () => {
  const pack = (rareness: number) => skuOf(SkuId.CARD_PACK, { amount: 1, rareness });
  // Coins add up to 5 + 7 = 12. The two packs of rareness 3 become one entry with amount 2, and
  // the pack of rareness 5 stays alone. Entries keep the order in which they first appear.
  const shown = summed([skuOf(SkuId.COINS, 5), pack(3), skuOf(SkuId.COINS, 7), pack(5), pack(3)]);
  expect(shown.map(({ skuData }) => [skuData.amount, skuData['rareness']])).toEqual([
    [12, undefined],
    [2, 3],
    [1, 5],
  ]);
});

// Neither record leads to a set that could be shown, so the prize comes with a plain `okBtn` in
// place of the set popup. The full 5000 must still arrive, and only once.
test.each([
  ['a set that is not in its album', { collectiblesAlbumId: oldAlbum, collectiblesSetId: 987654 }],
  ['an album that the server does not know any more', { collectiblesAlbumId: 987654 }],
])('a prize is paid, once, for %s', async (_, info) => {
  const { coins, tap, settle, tappable, returnToLobby } = await play((one) =>
    one.change(
      (player) => void holdBonus(player, 'COLLECTIBLES_SET', [skuOf(SkuId.COINS, 5000)], { collectiblesAlbumRunNumber: 1, ...info }),
    ),
  );
  const before = coins();
  await tap('okBtn');
  await settle();
  returnToLobby();
  await settle();
  expect([coins() - before, tappable()]).toEqual([5000, []]);
});
