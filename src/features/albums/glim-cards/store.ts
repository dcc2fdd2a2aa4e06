/** The player's albums, kept for the session. */

import { fetchAssets } from '../../../framework/views/view.ts';
import { dynamicAsset, dynamicAssets } from '../../../runtime/assets/dynamic-assets.ts';
import { at, clock } from '../../../runtime/clock.ts';
import { minutes } from '../../../runtime/durations.ts';
import { type Host, perSession, Session } from '../../../runtime/host.ts';
import { type Live, live, liveBy } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { OwnedList } from '../../../runtime/observable.ts';
import { int, list, reader } from '../../../runtime/record.ts';
import { isRefusal, Unreachable } from '../../../runtime/server.ts';
import { tooLong } from '../../../runtime/too-long.ts';
import { words } from '../../../runtime/words.ts';
import {
  activeAlbum,
  type Album,
  type AlbumInfo,
  albumInfoOf,
  albumOf,
  type CardSet,
  cardsOf,
  collectionOf,
  hasEnd,
  isOpened,
  isUpcoming,
} from './album.ts';
import { type AlbumSummary, GlimCards } from './contract.ts';
import { AlbumCollectionServer, AlbumState, CollectiblesServer, type Package } from './server.ts';

const log = logger('Albums', Category.FEATURE);

/** What others can change from elsewhere is asked for again after so many ms. */
const freshMs = 2500;
const soonOld = () => clock.now() + freshMs;

export const knownAlbums = live(
  { ask: async (host: Host): Promise<readonly AlbumInfo[]> => (await host.ask(CollectiblesServer.brief)).albums.map(albumInfoOf) },
  { freshUntil: soonOld },
);

const archiveFreshMs = 60_000;
const archive = live(AlbumCollectionServer.archive, { freshUntil: () => clock.now() + archiveFreshMs });
/** Albums that get no new cards any more, the latest first. Without an answer there are those that the game knows anyway. */
export async function archivedAlbums(host: Host): Promise<AlbumInfo[]> {
  const [known = [], kept] = await Promise.all([host.attempt(host.ask(knownAlbums)), host.attempt(host.ask(archive))]);
  const others = (kept?.albums ?? []).filter(({ id }) => !known.some((album) => album.id === id)).map(albumInfoOf);
  const isOver = (album: AlbumInfo) => !isOpened(album) && !isUpcoming(album) && !hasEnd(album);
  return [...known, ...others].filter(isOver).sort((a, b) => b.id - a.id);
}

/** An empty answer is no answer: whoever asks next asks the server again. */
const collections = live(AlbumCollectionServer.collections, {
  freshUntil: (answer) => (Object.keys(answer.collections).length > 0 ? Infinity : 0),
});
export const getAlbumsByCollection = async (host: Host, collectionId: number): Promise<readonly number[]> =>
  (await host.ask(collections)).collections[collectionId] ?? [];
export const getCollectionByAlbum = async (host: Host, albumId: number): Promise<number> =>
  collectionOf((await host.ask(collections)).collections, albumId);

/** Pictures, names and prizes of the album that the player collects stay as they are until they log in again. */
const configs = liveBy(
  {
    path: 'config',
    async ask(host: Host, asked: { albumId: number; iteration: number }) {
      const [albums, config] = await Promise.all([host.ask(knownAlbums), host.ask(CollectiblesServer.config, asked)]);
      const hasSecondMilestone = albums.some(({ id, isSupportedSecondMilestone }) => id === asked.albumId && isSupportedSecondMilestone);
      return { config, hasSecondMilestone, isActive: activeAlbum(albums)?.id === asked.albumId };
    },
  },
  { freshUntil: ({ isActive }) => (isActive ? Infinity : soonOld()) },
);
const states = liveBy(CollectiblesServer.state, { freshUntil: soonOld });

/** Without a round, the one that the player is in. */
async function keyOf(host: Host, albumId: number, iteration: number): Promise<{ albumId: number; iteration: number }> {
  const known = iteration < 0 ? await host.ask(knownAlbums) : [];
  return { albumId, iteration: known.find(({ id }) => id === albumId)?.iteration ?? iteration };
}
/** An album opens without the marks of its limited cards if these take too long. */
const marksPatienceMs = 2000;
const LimitedCards = { cardIds: list(int) };
async function limitedCards(host: Host, albumId: number): Promise<readonly number[]> {
  const asset = await host.run((me) =>
    Promise.race([
      me.ask(dynamicAsset('collectibles_limited_cards')).catch((error: unknown) => me.report(error)),
      me.next(tooLong(marksPatienceMs)),
    ]),
  );
  if (!asset) log.debug('Can not get assets for assetKey = collectibles_limited_cards.');
  return asset?.object(`LimitedCards_${albumId}`, LimitedCards)?.cardIds ?? [];
}

/** The next album has its name and cover already, though a server may refuse what the player has of it: nothing. */
async function stateBeforeStart(host: Host, albumId: number, error: unknown): Promise<AlbumState> {
  const info = isRefusal(error) ? (await host.ask(knownAlbums)).find(({ id }) => id === albumId) : undefined;
  if (info && isUpcoming(info)) return reader(AlbumState)({});
  throw error;
}

/** As they were last put together, by their configs: at a login alone, four features ask for the same hundreds of cards. */
const lastAlbums = new WeakMap<object, { readonly state: AlbumState; readonly limited: string; readonly album: Album }>();

/** In the round that the player is in, unless another is named. */
export async function loadAlbum(host: Host, albumId: number, iteration = -1): Promise<Album> {
  const key = await keyOf(host, albumId, iteration);
  const [{ config, hasSecondMilestone }, state, limited] = await Promise.all([
    host.ask(configs(key)),
    host.ask(states(key)).catch((error: unknown) => stateBeforeStart(host, albumId, error)),
    limitedCards(host, albumId),
  ]);
  const last = lastAlbums.get(config);
  if (last?.state === state && last.limited === limited.join()) return last.album;
  const album = albumOf(config, state, limited, hasSecondMilestone);
  lastAlbums.set(config, { state, limited: limited.join(), album });
  return album;
}

/** The player has looked at these cards. */
export async function markSeen(host: Host, { id: albumId, iteration }: Album, cardIds: readonly number[]): Promise<void> {
  const session = host.get(Session);
  await host.wait(session.ask(CollectiblesServer.seen, { albumId, cardIds: [...cardIds] }));
  await host.wait(session.get(states({ albumId, iteration })).refresh());
}

/** Some sets of an album, in its order; all of them where no ids are given. Nothing if the album can't be had. */
export async function loadSetConfigs(host: Host, albumId: number, setIds: readonly number[] = []): Promise<readonly CardSet[] | undefined> {
  try {
    const { sets } = await loadAlbum(host, albumId);
    return setIds.length > 0 ? sets.filter(({ id }) => setIds.includes(id)) : sets;
  } catch (error) {
    if (host.ended) throw error;
    return void log.error('Sets cofig loading Failed.', error);
  }
}

/** Those that can't be had are left out, and told in the log. It fails where one `mustReach` them all and the server is silent. */
export async function loadAlbums(host: Host, albumIds: readonly number[], { mustReach = false } = {}): Promise<Album[]> {
  const leaveOut = (id: number) => (error: unknown) => {
    if (mustReach && error instanceof Unreachable) throw error;
    if (!host.ended) log.warn(`Album ${id} could not be loaded`, error);
  };
  const albums = await Promise.all([...new Set(albumIds)].map((id) => host.wait(loadAlbum(host, id).catch(leaveOut(id)))));
  return albums.flatMap((album) => album ?? []);
}

/** The album that new cards go into, if the player has one. */
export async function loadActiveAlbum(host: Host): Promise<Album | undefined> {
  const active = activeAlbum(await host.ask(knownAlbums));
  return active && loadAlbum(host, active.id);
}

/** The album that the player is looking at. */
interface AlbumCollectionInfo {
  /** -1 for an album that belongs to none. */
  readonly collectionId: number;
  readonly albumId: number;
  readonly iterationId: number;
  readonly maxReachedIteration: number;
}
/** One may open above another. */
const openAlbums = perSession(() => new OwnedList<AlbumCollectionInfo>());
/** Nothing while no album is open. */
export const collectionInfo = (host: Host): AlbumCollectionInfo | undefined => host.get(openAlbums).value.at(-1);
/** Until the host ends. */
export async function setCollectionInfo(host: Host, albumId: number, iterationId: number): Promise<AlbumCollectionInfo> {
  const known = (me: Host) => Promise.race([me.attempt(getCollectionByAlbum(me, albumId)), me.next(tooLong(marksPatienceMs))]);
  const [found, albums] = await Promise.all([host.run(known), host.ask(knownAlbums)]);
  const { maxReachedIteration = 0, collectionId = -1 } = albums.find(({ id }) => id === albumId) ?? {};
  const info = { collectionId: found ?? collectionId, albumId, iterationId, maxReachedIteration }; // the album opens without an answer, too
  host.get(openAlbums).add(host, info);
  return info;
}

/** Cards that the player lacks in the album that they look at, or else in the one that they collect. */
export const absentCards = async (host: Host) => {
  const open = collectionInfo(host);
  const album = open ? await loadAlbum(host, open.albumId, open.iterationId) : await loadActiveAlbum(host);
  return album ? cardsOf(album).filter(({ isAvailable }) => !isAvailable) : [];
};

/** Pictures and texts that the operators change with the seasons, so that they are there when the album has opened. */
export async function cacheDynamicAssets(host: Host, collectionId: number, albumId: number): Promise<void> {
  const ids = [
    `album_indications_${collectionId}`,
    ...['GlimCardsAlbumCover', 'GlimCardsAlbum', 'AlbumTutorial'].map((name) => `${name}_${albumId}`),
  ];
  try {
    await host.get(dynamicAssets).get(ids);
  } catch (error) {
    log.warn('cache album assets failed -->', error);
  }
}

/** Whether the pictures of the cards can be had. */
export const loadCardAssets = (host: Host): Promise<boolean> => fetchAssets(host, 'GlimCards/Card');

/** Why cards have come, in the player's words: "From your spins". Nothing where the operators have no words for it. */
export async function triggerText(host: Host, triggerType: string): Promise<string> {
  const texts = await host.ask(dynamicAsset('collectibles_trigger_texts')).catch((error: unknown) => host.report(error));
  const text = texts?.text(triggerType);
  return text ? words(host, text) : '';
}

/** Pictures of what sets bring beside coins, by the ids of the sets. Nothing where the operators have drawn none. */
export async function loadExtraRewardUrls(
  host: Host,
  albumId: number,
  keySuffix: string,
  sets: readonly { readonly id: number }[],
): Promise<readonly { readonly setId: number; readonly extraRewardUrl: string }[] | undefined> {
  const asset = await host.ask(dynamicAsset(`extra_rewards_${albumId}`));
  return asset && sets.map(({ id: setId }) => ({ setId, extraRewardUrl: asset.text(`extra_reward_${setId}_${keySuffix}`) ?? '' }));
}

const packages = live(CollectiblesServer.packages, { freshUntil: soonOld });
export const loadPackages = async (host: Host): Promise<readonly Package[]> => (await host.ask(packages)).packages;

/** What the icon in the lower bar shows. It leads to the album also where packs can't be had. */
export async function summary(host: Host): Promise<AlbumSummary | undefined> {
  const [album, packages = []] = await Promise.all([loadActiveAlbum(host), host.attempt(loadPackages(host))]);
  return album && { albumId: album.id, unopenedPacks: packages.length, isUnpackCardPackFeatureEnabled: true };
}

/** What of the player's cards has changed. Without a round, it is the one that they are in. */
interface Change {
  readonly albumId: number;
  readonly albumIteration?: number;
}
/** Something has changed on the server: reads these albums anew, and tells whoever shows them. */
export async function refreshAlbums(host: Host, changed: readonly Change[]): Promise<void> {
  const session = host.get(Session);
  const refresh = (all: readonly Live<any>[]) => host.wait(Promise.all(all.filter(({ isKnown }) => isKnown).map((one) => one.refresh())));
  await refresh([session.get(knownAlbums), session.get(packages)]);
  const keys = await host.wait(Promise.all(changed.map(({ albumId, albumIteration = -1 }) => keyOf(session, albumId, albumIteration))));
  await refresh([...new Set(keys.map((key) => session.get(states(key))))]);
  session.publish(GlimCards.cardsChanged, { albumIds: [...new Set(changed.map(({ albumId }) => albumId))] });
  await notifyCurrentAlbum(session);
}
/** The albums of cards that have just come, with these cards in them. */
export async function albumsWith(session: Host, cards: readonly Change[]): Promise<Album[]> {
  await refreshAlbums(session, cards);
  return Promise.all([...new Set(cards.map(({ albumId }) => albumId))].map((id) => loadAlbum(session, id)));
}

const current = perSession(() => ({ told: '' }));
/** Tells others which album the player collects, whenever that has changed. */
async function notifyCurrentAlbum(session: Host): Promise<AlbumInfo | undefined> {
  const album = activeAlbum(await session.ask(knownAlbums));
  if (!album) return undefined;
  const { id: albumId, iteration, collectionId } = album;
  const last = session.get(current);
  const now = `${albumId}/${iteration}`;
  if (last.told !== now) session.publish(GlimCards.currentAlbumChanged, { albumId, iteration, collectionId });
  last.told = now;
  return album;
}

const untilNextSeasonMs = 30_000;
/** Whoever logs in between two seasons hears of the next one, too. */
const betweenSeasonsMs = minutes(5);
/** When a season ends, new cards go into another album. The server may need a moment to open it. */
export async function followSeasons(host: Host): Promise<void> {
  for (let last: AlbumInfo | undefined; ;) {
    const album = await notifyCurrentAlbum(host);
    // One whose time is over may stay open for a while. Of one that never had an end there is nothing to wait for.
    if (album && !hasEnd(album) && album.id !== last?.id) return;
    last = album ?? last;
    if (album && album.expireTime > clock.now()) await host.next(at(album.expireTime));
    else await host.delay(last ? untilNextSeasonMs : betweenSeasonsMs);
    await host.get(knownAlbums).refresh();
  }
}
