import { type PictureHolder, Pictures } from '../../../framework/views/pictures.ts';
import { withQuery } from '../../../runtime/base/uri.ts';
import type { Host } from '../../../runtime/host.ts';
import { int, text } from '../../../runtime/record.ts';
import { config } from '../../../runtime/settings.ts';
import { fill } from '../../../runtime/words.ts';

const Images = config({ 'stage_data:collectibles_image_path': text, OTHER_COLLECTIBLES_CACHE_ID: int });

/** Where the operators keep the albums' pictures; nothing while all of them come with the game. */
export const folderOfImages = (host: Host): string => host.get(Images)['stage_data:collectibles_image_path'].replace(/\/$/, '');
/** With a new id, players load all pictures of the albums anew. */
export const withCacheId = (host: Host, address: string): string =>
  withQuery(address, `cache=${host.get(Images).OTHER_COLLECTIBLES_CACHE_ID}`);

/** Of a card there are two sizes, of an album its cover from both sides. */
type Kind = 'small' | 'large' | 'inside' | 'outside';

/** Where a picture of the albums is. A template has `{0}` in the place of the kind. */
export function imageUrl(host: Host, template: string, kind: Kind): string {
  const [path, folder] = [fill(template, [kind]), folderOfImages(host)];
  if (/^https?:/.test(path)) return withCacheId(host, path);
  return path && folder ? withCacheId(host, `${folder}/${path.replace(/^\//, '')}`) : path;
}

/** Until the picture has come, the node shows its own, not that of the card which was there before. */
export function showPicture(holder: PictureHolder, address: string): void {
  if (holder.picture !== address) holder.picture = '';
  holder.picture = address;
}

const patienceMs = 1200;
/** Has the pictures that the player sees first in memory before a screen opens, unless they take too long. */
export async function picturesReady(host: Host, addresses: readonly string[]): Promise<void> {
  const pictures = host.get(Pictures);
  const coming = addresses.filter(Boolean).map((address) => pictures.get(address, host).catch(() => {}));
  await Promise.race([Promise.all(coming), host.delay(patienceMs)]);
}
export const cardPicturesReady = (host: Host, cards: readonly { readonly imageUrl: string }[]): Promise<void> =>
  picturesReady(
    host,
    cards.map((card) => imageUrl(host, card.imageUrl, 'small')),
  );
