/** What the operators have drawn for a story. Whatever they leave out is as it is in the lighthouse keeper's study. */

import { Game } from '../../engine/game/game.ts';
import type { Picture } from '../../engine/render/texture.ts';
import { Pictures } from '../../framework/views/pictures.ts';
import { type DynamicAsset, optionalAsset } from '../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import { refreshStory, sharedStory } from './service.ts';
import { type Shape, things } from './study.ts';

/** Has the story's id. A thing is "item_7" in it and its name "item_7_name"; the room is "room_lying" and "room_upright". */
async function storyAsset(host: Host): Promise<DynamicAsset | undefined> {
  const shared = host.get(sharedStory);
  if (!shared.story.storyId) await host.attempt(refreshStory(host));
  const { storyId } = shared.story;
  return optionalAsset(host, storyId);
}

/** The study's own things; a lens for those that it doesn't have. */
function studyPicture(id: string): string {
  const thing = things[Number(id)];
  return thing ? `HO/MainScreen/thing-${thing}` : 'HO/lens';
}
function studyName(host: Host, id: string): string {
  const thing = things[Number(id)];
  return thing ? words(host, `hiddenObject_thing_${thing}`) : '';
}

/** For `bindImage`. */
export const pictureOfItem = async (host: Host, id: string): Promise<string> =>
  (await storyAsset(host))?.media(`item_${id}`) ?? studyPicture(id);

interface ItemLook {
  readonly picture: Picture | undefined;
  readonly name: string;
}
export type ItemLooks = ReadonlyMap<string, ItemLook>;

/** How things look in a list, and what they are called there. */
export async function looksOf(host: Host, ids: readonly string[]): Promise<ItemLooks> {
  const asset = await storyAsset(host);
  const lookOf = async (id: string): Promise<[string, ItemLook]> => {
    const own = asset?.media(`item_${id}`);
    const picture = own && (await host.attempt(host.get(Pictures).get(own, host)));
    const name = asset?.text(`item_${id}_name`) ?? studyName(host, id);
    return [id, { picture: picture || host.get(Game).content.picture(studyPicture(id)), name }];
  };
  return new Map(await Promise.all(ids.map(lookOf)));
}

/** The addresses of what lies in the picture and of the room round it, as far as the story has its own. */
export async function ownPictures(host: Host) {
  const asset = await storyAsset(host);
  return { ofItem: (i: number) => asset?.media(`item_${i}`), ofRoom: (shape: Shape) => asset?.media(`room_${shape}`) };
}
