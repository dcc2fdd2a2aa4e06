/*
 * Shows the albums' icon in the lobby's bottom bar and keeps its picture, badge and new mark up to
 * date. Each source reports its number into shared counts, and a report sets the badge to their
 * sum, so the sources can come in any order or stay away. They are both listened to and asked for
 * their present value, as an event alone would leave the badge empty until something changes.
 * Opening the albums remembers the current one as seen and takes the new mark away.
 */
import { measure, PerformanceMonitoring } from '../../../framework/app/performance-monitoring.ts';
import { hasFlag } from '../../../framework/feature.ts';
import { type BarIconState, showBarIcon } from '../../../lobby/bottom-bar/api.ts';
import { type HeroGame, HeroGames } from '../../../minigames/hero-games/api.ts';
import { isServed, whileAnswered } from '../../../runtime/bus.ts';
import { at, clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { sum } from '../../../runtime/numbers.ts';
import { Observable } from '../../../runtime/observable.ts';
import { int } from '../../../runtime/record.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { saved } from '../../../runtime/settings.ts';
import { AlbumFactory } from '../../albums/album-factory/api.ts';
import { albumsFromLobby, type AlbumSummary, GlimCards } from '../../albums/glim-cards/api.ts';

/**
 * Holds the id of one album, so the new mark returns as soon as an album with another id comes.
 */
const Seen = saved({ 'GlimCards.LastOpenedAlbumId': int });

/**
 * With 200 ms after each call, 50 calls give the hero games about ten seconds to start. After
 * that, their events alone can change the count.
 */
const MAX_HERO_GAMES_INIT_CALLS = 50;

/** Tells how many hero games can be played, also when one leaves its cool-down. */
async function followHeroGames(host: Host, tell: (playable: number) => void): Promise<void> {
  let timer: Host | undefined;
  const update = (games: readonly HeroGame[] = []) => {
    // A newer state ends the timer of the older one, which would otherwise count outdated games
    // again later.
    timer?.end();
    const coolingUntil = games
      .filter(({ activatable, inCooldown }) => !activatable && inCooldown)
      .map(({ activationTime }) => activationTime);
    const ahead = coolingUntil.filter((time) => time > clock.now());
    // A game whose cool-down has run out by the clock counts as playable, even if its state
    // doesn't say so yet. With one activatable game, one that cooled down a second ago and one
    // with an hour to go, this tells 1 + 2 - 1 = 2.
    tell(games.filter(({ activatable }) => activatable).length + coolingUntil.length - ahead.length);
    // Waits for the nearest end alone. The update then counts the same games anew and sets a timer
    // for the next end, until none is ahead.
    if (ahead.length > 0) (timer = host.child()).on(at(Math.min(...ahead)), () => update(games));
  };
  host.on(HeroGames.stateUpdated, update);
  // They start after the lobby, or not at all.
  for (let calls = 0; calls < MAX_HERO_GAMES_INIT_CALLS; calls++) {
    // Asks only if somebody answers, so a feature that hasn't started yet just costs a round of
    // the loop.
    const games = isServed(host, HeroGames.getState) ? await host.ask(HeroGames.getState) : undefined;
    if (games) return update(games);
    await host.delay(200);
  }
}

function followAlbumFactory(host: Host, tell: (ready: number) => void): void {
  host.on(AlbumFactory.updated, ({ readyCount }) => tell(readyCount));
  // Asks when the factory starts to answer, which may be after the icon is shown. Without info the
  // count stays as it was.
  whileAnswered(host, AlbumFactory.getInfo, async (me) => {
    const info = await me.ask(AlbumFactory.getInfo);
    if (info) tell(info.readyCount);
  });
}

/**
 * The albums' icon. Its badge counts all that waits there: packs, wild cards, hero games and the factory's rewards. Between two albums
 * it leads to the old ones.
 */
export function albumIcon(host: Host): void {
  if (!hasFlag(host, segments.COLLECTIBLES)) return;
  const seen = host.get(Seen);
  let album: AlbumSummary | undefined;
  const state = new Observable<BarIconState>({});
  const counts = { packs: 0, wildCards: 0, heroGames: 0, factory: 0 };
  // Makes the setter for one source, so that each follower can be handed its own and needn't know
  // of the others.
  const count = (what: keyof typeof counts) => (number: number) => {
    counts[what] = number;
    state.value = { ...state.value, badge: sum(Object.values(counts)) };
  };
  const learn = (now: AlbumSummary) => {
    album = now;
    state.value = { ...state.value, picture: now.icon, isNew: seen['GlimCards.LastOpenedAlbumId'] !== now.albumId };
    // Packs that can't be unpacked count as 0. This comes after the picture and the new mark are
    // set, and keeps them, as it spreads the state again.
    count('packs')(now.isUnpackCardPackFeatureEnabled ? now.unopenedPacks : 0);
  };

  const open = async (me: Host) => {
    if (album) seen['GlimCards.LastOpenedAlbumId'] = album.albumId;
    state.value = { ...state.value, isNew: false };
    measure(me, PerformanceMonitoring.startTransactionAndSpan, { ...albumsFromLobby, spanName: 'WildCards' });
    // When packs can't be unpacked but wild cards are left, these are offered before the albums.
    // Their number is asked for again afterwards, since some may have been used.
    if (album && !album.isUnpackCardPackFeatureEnabled && counts.wildCards > 0) {
      await me.ask(GlimCards.openWildCards);
      count('wildCards')(await me.ask(GlimCards.getWildCardsCount));
    }
    measure(me, PerformanceMonitoring.stopAllTransactionSpansAndStartNewSpan, { ...albumsFromLobby, spanName: 'Albums' });
    await me.ask(GlimCards.open, { source: 'LOBBY' });
    measure(me, PerformanceMonitoring.stopTransactionAndAllSpans, albumsFromLobby); // they may have been closed before they were there
  };
  // The icon is shown before any source has reported; the badge and the album's picture come in
  // through `state` later.
  showBarIcon(host, { icon: 'GLIM_CARDS', flag: segments.COLLECTIBLES, picture: 'ui/cards', caption: 'bar_album', open }, state);
  host.on(GlimCards.updated, learn);
  host.on(GlimCards.wildCardsCountChanged, count('wildCards'));
  host.start(async (me) => {
    const now = await me.ask(GlimCards.summary);
    if (now) learn(now);
  });
  host.start(() => followHeroGames(host, count('heroGames')));
  whileAnswered(host, GlimCards.getWildCardsCount, async (me) => count('wildCards')(await me.ask(GlimCards.getWildCardsCount)));
  followAlbumFactory(host, count('factory'));
}
