/** How a room looks and what it is called: as the operators have made it for the season, or as we have drawn it. */

import type { Size } from '../../../engine/nodes/values.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { ParallaxLayoutConfig } from '../../../framework/views/parallax.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { type Rooms, sizeOf } from './rules.ts';
import { type Finish, finishes, itemAt, itemPicture, roomAt, roomLayout, rooms } from './theme.ts';

export type RoomArt = Awaited<ReturnType<typeof roomArt>>;

export async function roomArt(host: Host, state: Rooms, index: number) {
  const assetId = state.roomsPreview[index]?.assetId;
  const asset = await optionalAsset(host, assetId);
  const { name } = roomAt(index);
  const made = asset?.object('layout', ParallaxLayoutConfig);
  const places = made?.layers.flatMap(({ items }) => items.filter(({ name }) => name.startsWith('item_'))).length;
  const pieces = sizeOf(state, index, places);
  return {
    layoutIn: (size: Size): ParallaxLayoutConfig => made ?? roomLayout(index, pieces, size),
    /** How many belong into it. */
    pieces,
    title: asset?.text('title') ?? words(host, `scapes_room_${name}`),
    nameOf: (mission: number): string => asset?.text(`item_${mission}`) ?? words(host, `scapes_item_${itemAt(index, mission)}`),
    backdrop: (picture: string): string => asset?.media(picture) ?? `Scapes/Rooms/${name}/${picture}`,
    /** A piece that the operators have drawn in one finish only keeps that one. */
    pictureOf(mission: number, finish: Finish): string {
      const drawn = finishes.slice(0, finish).map((one) => asset?.media(`item_${mission}-${one}`));
      return drawn.findLast(Boolean) ?? itemPicture(index, mission, finish);
    },
  };
}

/** The room from further away. */
export async function showPreview(
  host: Host,
  image: Parameters<typeof bindImage>[2],
  { id, assetId }: { readonly id: number; readonly assetId: string },
) {
  const hasCome = assetId !== '' && (await bindImage(host, { assetId, assetName: 'preview' }, image));
  if (!hasCome) await bindImage(host, `Scapes/MainScreen/preview-${id % rooms.length}`, image);
}
