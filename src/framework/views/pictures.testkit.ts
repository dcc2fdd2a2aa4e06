import { vi } from 'vitest';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { SpriteNode } from '../../engine/nodes/sprite.ts';
import type { Picture } from '../../engine/render/texture.ts';
import type { Host } from '../../runtime/host.ts';
import { Pictures } from './pictures.ts';

const addresses = new WeakMap<Picture, string>();

/** The unit tests' game has no pictures. From now on those that code names come, and `picturesIn` knows them again. */
export function loadPictures(host: Host): void {
  vi.spyOn(host.get(Pictures), 'get').mockImplementation(async (address) => {
    const picture = { texture: {}, at: [0, 0, 8, 8], size: [8, 8], scale: 1 } as unknown as Picture;
    addresses.set(picture, address);
    return picture;
  });
}

/** The addresses of the pictures that a node shows. */
export const picturesIn = (node: SceneNode): string[] => node.all(SpriteNode).flatMap(({ shown }) => (shown && addresses.get(shown)) ?? []);
