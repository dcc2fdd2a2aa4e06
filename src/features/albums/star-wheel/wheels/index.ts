/** Cards of the newer albums become stars, and these turn wheels. */

import { feature, hasFlag } from '../../../../framework/feature.ts';
import { busy } from '../../../../framework/popups/busy.ts';
import { popup } from '../../../../framework/popups/popup.ts';
import { interrupt } from '../../../../framework/screen/interrupt.ts';
import { closes, fetchAssets } from '../../../../framework/views/view.ts';
import { showBarIcon } from '../../../../lobby/bottom-bar/api.ts';
import { answer, whileAnswered } from '../../../../runtime/bus.ts';
import { timeText } from '../../../../runtime/clock.ts';
import type { Host } from '../../../../runtime/host.ts';
import { Category, logger } from '../../../../runtime/log.ts';
import { logEvent } from '../../../../runtime/server.ts';
import { segments } from '../../../../runtime/server/flags.ts';
import { tooLong } from '../../../../runtime/too-long.ts';
import { words } from '../../../../runtime/words.ts';
import { isSignificant } from '../../../../store/rewards/api.ts';
import { activeAlbum, albumWidget, getAlbumsByCollection, GlimCards, knownAlbums, loadAlbums } from '../../glim-cards/api.ts';
import { logOnWosIndicationClick } from '../../glim-cards/kit/api.ts';
import { StarWheel, type StarWheelAvailability } from '../api.ts';
import { lostGame, unfinishedGame } from '../card-game.ts';
import { pickOf } from '../card-pick.ts';
import { tellNoWheel } from '../no-wheel.ts';
import { CardsSelectionScreen, type Offer } from './cards-screen.ts';
import { buildGameState, getTitleScreenState } from './game.ts';
import { type WosGame, wosGame, WosServer } from './server.ts';
import { assetsLoadingTimeout } from './settings.ts';
import { WheelScreen } from './wheel-screen.ts';

const log = logger('WheelOfStarsV2', Category.FEATURE);

const assets = 'WheelOfStarsVer2';

async function getAvailability(host: Host, { collectionId }: { collectionId: number }): Promise<StarWheelAvailability> {
  if (!hasFlag(host, 'wheelOfStarsV2')) return { isAvailable: false, isReady: false, timeLeft: 0 };
  const cooldown = await host.ask(WosServer.getCooldown, { collectionId });
  const timeLeft = cooldown?.timeLeft ?? 0;
  return { isAvailable: cooldown !== undefined, isReady: cooldown !== undefined && !isSignificant(timeLeft), timeLeft };
}

const TitleScreen = popup('WheelOfStarsVer2/TitleScreen/sceneTitleScreen@.object', {
  start: closes('startBtn', 'START'),
  close: closes('closeBtn', 'CLOSE'),
});

/** The cards that the server takes, set by set as they stand in their albums. */
async function loadOffer(host: Host, collectionId: number): Promise<Offer> {
  const [preview, { wheels }, albumIds] = await Promise.all([
    host.ask(WosServer.preview, { collectionId }),
    host.ask(WosServer.wheels, { collectionId }),
    getAlbumsByCollection(host, collectionId),
  ]);
  if (wheels.length === 0) throw new Error(`The server has no wheel of stars for collection ${collectionId}, so cards could not be spent.`);
  const state = buildGameState(preview, wheels);
  const albums = await loadAlbums(host, albumIds);
  const offers = new Map(state.cards.map((card) => [card.id, card]));
  const sets = albums.flatMap((album) =>
    album.sets.map(({ id, name, cards }) => ({
      id,
      name,
      cards: cards.flatMap((card) => {
        const offer = offers.get(card.id);
        return offer ? { id: card.id, offer, pick: pickOf(card, offer.amount) } : [];
      }),
    })),
  );
  const known = new Set(sets.flatMap(({ cards }) => cards.map((card) => card.id)));
  const unknown = state.cards.filter(({ id }) => !known.has(id));
  if (unknown.length > 0)
    log.warn(`The wheel takes cards that no album of collection ${collectionId} has: ${unknown.map(({ id }) => id).join(', ')}`);
  return { collectionId, albumIds, state, sets: sets.filter(({ cards }) => cards.length > 0) };
}

const fetchPictures = (host: Host): Promise<boolean> =>
  host.wait(
    Promise.race([
      Promise.all([fetchAssets(host, assets), fetchAssets(host, 'GlimCards/Card')]).then((all) => all.every(Boolean)),
      host.next(tooLong(assetsLoadingTimeout(host) * 1000)).then(() => false),
    ]),
  );

async function playWheels(host: Host, game: WosGame): Promise<void> {
  await host.show(WheelScreen, { game });
  logEvent(host, 'WOS2_WHEELS_SCREEN_CLOSE', {});
}

async function chooseCards(host: Host, offer: Offer): Promise<void> {
  const title = getTitleScreenState(offer.state);
  if (title === 'NOT_ENOUGH') return tellNoWheel(host, words(host, 'wos_notEnough'), 'ui/cards');
  if (title === 'ENOUGH' && (await host.show(TitleScreen)) !== 'START') return;
  const game = await host.show(CardsSelectionScreen, offer);
  if (typeof game === 'object') await playWheels(host, game);
  else logEvent(host, 'WOS2_CARDS_SELECTION_SCREEN_CLOSE', {});
}

async function open(host: Host, { collectionId: wanted }: { readonly collectionId?: number }): Promise<void> {
  if (!hasFlag(host, 'wheelOfStarsV2')) return;
  const found = await busy(host, async (me) => {
    const collectionId = wanted ?? activeAlbum(await me.ask(knownAlbums))?.collectionId ?? -1;
    const [left, { isReady, isAvailable, timeLeft }] = await Promise.all([
      unfinishedGame(me, wosGame),
      getAvailability(me, { collectionId }),
    ]);
    const why = isAvailable ? words(me, 'wos_coolDown', timeText(timeLeft)) : words(me, 'wos_notAvailable');
    if (!left && !isReady) return { why };
    if (!(await fetchPictures(me))) throw new Error('The pictures of the wheel of stars have not come.');
    return left ? { left } : { offer: await loadOffer(me, collectionId) };
  });
  if (!found) return;
  if (found.left) await playWheels(host, found.left);
  else if (found.offer) await chooseCards(host, found.offer);
  else await tellNoWheel(host, found.why);
}

/** Wheels that were paid for and not turned, because the game was closed or an answer lost. */
async function settleLostGame(host: Host): Promise<void> {
  const game = await lostGame(host, wosGame);
  if (game && (await fetchPictures(host))) await interrupt(host, { rank: 'recovery' }, (me) => playWheels(me, game));
}

const icon = (host: Host): void =>
  showBarIcon(host, {
    icon: 'STAR_WHEEL',
    flag: segments.COLLECTIBLES, // it takes cards
    picture: 'ui/wheel',
    caption: 'wos_icon',
    open: (me) => me.ask(StarWheel.open, { openType: 1, source: 'BOTTOM_BAR' }),
  });

const wheelInGallery = albumWidget({
  type: 'WHEEL_OF_STARS',
  title: 'starWheel_title',
  picture: 'ui/wheel',
  async waiting(host) {
    const collectionId = activeAlbum(await host.ask(knownAlbums))?.collectionId ?? -1;
    const { isAvailable, isReady } = await getAvailability(host, { collectionId });
    if (!isAvailable || !isReady) return isAvailable ? 0 : undefined;
    const { cards = [] } = await host.ask(WosServer.preview, { collectionId });
    return Math.min(cards.length, 1); // without spare cards there is nothing to do yet
  },
  open(host) {
    logOnWosIndicationClick(host);
    return open(host, {});
  },
});

export default feature({
  always: [answer(StarWheel, { getAvailability, open }), (host) => whileAnswered(host, GlimCards.open, icon), wheelInGallery],
  lobby: [settleLostGame],
});
