/** How each album is drawn, and what its design has room for. */

import { hasFlag } from '../../../framework/feature.ts';
import { fetchAssets } from '../../../framework/views/view.ts';
import { clock } from '../../../runtime/clock.ts';
import { minutes } from '../../../runtime/durations.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { flag, int, list, or } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { config } from '../../../runtime/settings.ts';
import { tooLong } from '../../../runtime/too-long.ts';

const log = logger('AlbumSkins', Category.FEATURE);

const galleryV2Threshold = 50;
/** Newer albums have a design of their own, for players who have the new gallery. */
const isGalleryV2Supported = (host: Host, albumId: number): boolean =>
  albumId >= galleryV2Threshold && hasFlag(host, 'glimCardsAlbumGalleryV2');

const commonAssets = 'GlimCards/Album';
const firstCommonAlbum = 50;
/** The package that an album of the old design needs. The new one brings its own. */
function resolveAlbumAssetsTag(host: Host, albumId: number): string | undefined {
  if (isGalleryV2Supported(host, albumId)) return undefined;
  return albumId >= firstCommonAlbum ? commonAssets : `${commonAssets}_${albumId}`;
}

const Patience = config({ COLLECTIBLES_GLIM_CARDS_ASSETS_DOWNLOAD_TIMEOUT: or(int, 15_000) });
/** The album opens without the package if that takes too long. */
export async function fetchAlbumAssets(host: Host, albumId: number): Promise<void> {
  const tag = resolveAlbumAssetsTag(host, albumId);
  const patienceMs = host.get(Patience).COLLECTIBLES_GLIM_CARDS_ASSETS_DOWNLOAD_TIMEOUT;
  if (tag) await host.run((me) => Promise.race([fetchAssets(me, tag), me.next(tooLong(patienceMs))]));
}

const Skin = {
  albumId: int,
  isMilestonesProgressBarSupported: flag,
  isPossibleShinyCardIndicationEnabled: flag,
  isShinyCardInfoEnabled: flag,
  isEnhancementSupported: flag,
};
const Skins = { glimCardsAlbumSkins: list(Skin) };
const plain = {
  isMilestonesProgressBarSupported: false,
  isPossibleShinyCardIndicationEnabled: false,
  isShinyCardInfoEnabled: false,
  isEnhancementSupported: false,
};
export type AlbumSkin = typeof plain & { readonly albumId: number; readonly albumViewVersion: 'V1' | 'V2' };

/** Asked for again where an album isn't in them yet. */
const settingsOfAlbums = live(
  { ask: (host: Host) => host.ask(gameSettings('GLIM_CARDS', Skins)) },
  { freshUntil: () => clock.now() + minutes(1) },
);
const known = perSession(() => new Map<number, AlbumSkin>());

/** Never fails: without an answer of the operators, the album has the plain design. */
export async function getAlbumSkin(host: Host, albumId: number): Promise<AlbumSkin> {
  const skins = host.get(known);
  const skinOf = (album: number): Pick<AlbumSkin, 'albumId' | 'albumViewVersion'> => ({
    albumId: album,
    albumViewVersion: isGalleryV2Supported(host, album) ? 'V2' : 'V1',
  });
  if (!skins.has(albumId)) {
    const settings = await host.ask(settingsOfAlbums);
    if (!settings) log.warn('Something went wrong while loading albums skins');
    const { glimCardsAlbumSkins = [] } = settings ?? {};
    for (const skin of glimCardsAlbumSkins) if (skin.albumId !== 0) skins.set(skin.albumId, { ...skin, ...skinOf(skin.albumId) });
  }
  const skin = skins.get(albumId);
  if (!skin) log.error(`Album skin data for album ${albumId} not found. Using default skin`);
  return skin ?? { ...plain, albumId, albumViewVersion: 'V1' };
}
