/*
 * Packs sprite frames into the bytes of a scene file and reads them back as pictures. Writing
 * turns frames measured in units into rectangles of pixels, and keeps the units in a record beside
 * each. Reading looks up the texture that each sprite names among those the caller hands over, and
 * passes the whole file on where it holds other resources too.
 */
import type { Picture, Texture } from '../render/texture.ts';
import { emptyScene, readingScene, readScene, type SceneData, writeScene } from '../scenes/file.ts';
import { checkResources, hasResources, spriteOf } from '../scenes/resources.ts';
import type { FrameSheet } from './package.ts';

/** In a bundle: a scene file without nodes. All scenes of the package know its sprites, fonts, meshes, sheets and particles. */
export const atlasFile = 'sprites.object';

export function writeAtlas({ scale: usual, frames }: FrameSheet): Uint8Array {
  const file = emptyScene();
  for (const [name, { texture, at, size, offset = [0, 0] as const, slice = [0, 0, 0, 0] as const, scale = usual }] of Object.entries(
    frames,
  )) {
    // With a scale of 2, 10 units are 20 pixels.
    const pixels = (units: number) => Math.round(units * scale);
    // The stretched part between two borders: a size of 40 with borders of 10 and 10 leaves 20
    // units. It is 0 on an axis without borders, and where the borders together are wider than the
    // picture.
    const middle = (axis: 0 | 1) =>
      slice[axis] + slice[axis + 2]! > 0 ? Math.max(0, pixels(size[axis] - slice[axis] - slice[axis + 2]!)) : 0;
    // The index has to be read before the frame is pushed below. `frameUnits` grows in step, so
    // one index fits both lists.
    file.sprite.push({ name, textureName: texture, frames: [file.spriteFrame.length] });
    file.frameUnits.push({ scale, size, offset, slice });
    file.spriteFrame.push({
      offset: { x: pixels(offset[0]), y: pixels(offset[1]) },
      sourceRectangle: { x: at[0], y: at[1], width: at[2], height: at[3] },
      dimension: { width: pixels(size[0]), height: pixels(size[1]) },
      ninePatch: { x: pixels(slice[0]), y: pixels(slice[1]), width: middle(0), height: middle(1) },
    });
  }
  return writeScene(file);
}

export interface Atlas {
  readonly sprites: readonly (readonly [name: string, picture: Picture])[];
  /** The whole file, where it has more than sprites. */
  readonly more: SceneData | undefined;
}

/** Sprites in a texture that has not come are left out. */
export function readAtlas(bytes: Uint8Array, textures: ReadonlyMap<string, Texture | undefined>): Atlas {
  const file = readScene(bytes, atlasFile);
  return readingScene(atlasFile, () => {
    const sprites = file.sprite.flatMap((sprite): [string, Picture][] => {
      // A name that the map lacks is an error; a name whose texture is undefined just leaves the
      // sprite out.
      if (!textures.has(sprite.textureName))
        throw new Error(`The picture "${sprite.name}" lies in a texture "${sprite.textureName}", which the manifest doesn't have.`);
      const texture = textures.get(sprite.textureName);
      const picture = texture && spriteOf(file, sprite, texture);
      return picture ? [[sprite.name, picture]] : [];
    });
    // The sprites are taken out for this question, or they would count as more themselves.
    const more = hasResources({ ...file, sprite: [] }) ? file : undefined;
    if (more) checkResources(more);
    return { sprites, more };
  });
}
