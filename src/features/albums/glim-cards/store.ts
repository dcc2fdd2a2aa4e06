/** The player's albums, kept for the session. */

import { clock } from '../../../runtime/clock.ts';
import { type Host, perSession, Session } from '../../../runtime/host.ts';
import { live, liveBy } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { activeAlbum, type Album, type AlbumInfo, albumInfoOf, albumOf, cardsOf, collectionOf } from './album.ts';
import { type AlbumSummary, GlimCards } from './contract.ts';
import { AlbumCollectionServer, CollectiblesServer, type Package } from './server.ts';

const log = logger('Albums', Category.FEATURE);

/** What others can change from elsewhere is asked for again after so many ms. */
const freshMs = 2500;
const soonOld = () => clock.now() + freshMs;

export const knownAlbums = live(
  { ask: async (host: Host): Promise<readonly AlbumInfo[]> => (await host.ask(CollectiblesServer.brief)).albums.map(albumInfoOf) },
  { freshUntil: soonOld },
);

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
      return { config, isActive: activeAlbum(albums)?.id === asked.albumId };
    },
  },
  { freshUntil: ({ isActive }) => (isActive ? Infinity : soonOld()) },
);
const states = liveBy(CollectiblesServer.state, { freshUntil: soonOld });

/** In the round that the player is in, unless another is named. */
export async function loadAlbum(host: Host, albumId: number, iteration = -1): Promise<Album> {
  const key = { albumId, iteration };
  const [{ config }, state] = await Promise.all([host.ask(configs(key)), host.ask(states(key))]);
  return albumOf(config, state);
}

/** Those that can't be had are left out, and told in the log. */
export async function loadAlbums(host: Host, albumIds: readonly number[]): Promise<Album[]> {
  const albums = await Promise.all(
    [...new Set(albumIds)].map((id) =>
      host.wait(
        loadAlbum(host, id).catch((error: unknown) => (host.ended ? undefined : void log.warn(`Album ${id} could not be loaded`, error))),
      ),
    ),
  );
  return albums.flatMap((album) => album ?? []);
}

/** The album that new cards go into, if the player has one. */
export async function loadActiveAlbum(host: Host): Promise<Album | undefined> {
  const active = activeAlbum(await host.ask(knownAlbums));
  return active && loadAlbum(host, active.id);
}

/** Cards that the player lacks in the album that they collect. */
export const absentCards = async (host: Host) => {
  const album = await loadActiveAlbum(host);
  return album ? cardsOf(album).filter(({ isAvailable }) => !isAvailable) : [];
};

const packages = live(CollectiblesServer.packages, { freshUntil: soonOld });
export const loadPackages = async (host: Host): Promise<readonly Package[]> => (await host.ask(packages)).packages;

/** What the icon in the lower bar shows. */
export async function summary(host: Host): Promise<AlbumSummary | undefined> {
  const [album, packages] = await Promise.all([loadActiveAlbum(host), loadPackages(host)]);
  return album && { albumId: album.id, unopenedPacks: packages.length, isUnpackCardPackFeatureEnabled: true };
}

/** Something has changed on the server: reads these albums anew, and tells whoever shows them. */
export async function refreshAlbums(
  host: Host,
  changed: readonly { readonly albumId: number; readonly iteration: number }[],
): Promise<void> {
  const session = host.get(Session);
  const ids = [...new Set(changed.map(({ albumId }) => albumId))];
  const keys = [
    ...ids.map((albumId) => ({ albumId, iteration: -1 })),
    ...changed.map(({ albumId, iteration }) => ({ albumId, iteration })),
  ];
  const held = [session.get(knownAlbums), session.get(packages), ...keys.map((key) => session.get(states(key)))];
  await host.wait(Promise.all(held.filter(({ isKnown }) => isKnown).map((one) => one.refresh())));
  await tellAlbums(session, ids);
}

const current = perSession(() => ({ told: '' }));
async function tellAlbums(session: Host, albumIds: readonly number[]): Promise<void> {
  session.publish(GlimCards.cardsChanged, { albumIds });
  await notifyCurrentAlbum(session);
}

/** Tells others which album the player collects, whenever that has changed. */
export async function notifyCurrentAlbum(session: Host): Promise<void> {
  const album = activeAlbum(await session.ask(knownAlbums));
  if (!album) return;
  const { id: albumId, iteration, collectionId } = album;
  const last = session.get(current);
  const now = `${albumId}/${iteration}`;
  if (last.told === now) return;
  last.told = now;
  session.publish(GlimCards.currentAlbumChanged, { albumId, iteration, collectionId });
}
