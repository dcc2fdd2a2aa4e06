/*
 * Answers lookups by name from the records of one scene, and asks the outer assets about any name
 * without a record. The functions below the class turn lists of indices into pictures, meshes,
 * glyphs and lines. `checkResources` runs most of them once while the file is read, when no
 * texture is there yet, and gathers the picture names to load. Sprite frames can be measured only
 * against a loaded texture, so that check waits until the picture is first asked for.
 */
import type { Assets } from '../content/assets.ts';
import type { Mesh } from '../nodes/mesh.ts';
import { type Color, type Vector2D, WHITE } from '../nodes/values.ts';
import { layersOf, type ParticleLayerResource, picturesOf } from '../particles/resource.ts';
import type { Picture, Texture } from '../render/texture.ts';
import { entry } from './fields.ts';
import { at, each, type SceneData } from './file.ts';
import { checkPolygon, type PhysicsRecords } from './physics.ts';

export type PolylineSheet = readonly (readonly { readonly point: Vector2D; readonly color: Color }[])[];

export interface SkinnedMesh {
  readonly picture: Picture;
  /** Each lies where its bones put it, by their weights. */
  readonly vertices: readonly { readonly uv: Vector2D; readonly bones: SceneData['boneVertex'] }[];
  /** Three for each triangle. */
  readonly indices: readonly number[];
}

/** A font of pictures. */
export interface GlyphMap {
  readonly picture: Picture;
  readonly lineHeight: number;
  /** By character code. Several frames with one code are its layers, from below. */
  readonly glyphs: ReadonlyMap<number, SceneData['glyphFrame']>;
}

/** A later record replaces an earlier one of the same name. */
const named = <R extends { readonly name: string }>(records: readonly R[], name: string) => records.findLast((one) => one.name === name);
/**
 * Keeps order and repeats: indices 2, 0, 2 give three items, the first and last being the same
 * object. An empty list gives an empty array, which is still truthy, and `checkResources` relies
 * on that.
 */
const picked = <T>(list: readonly T[], indices: readonly number[], what: string) => indices.map((index) => entry(list, index, what));

/** What a scene file carries besides its nodes, by name. What it doesn't have is looked for in its package. */
export class Resources implements Assets {
  /**
   * Holds misses too. That is why `picture` asks `has` and not whether the stored value is there.
   */
  readonly #pictures = new Map<string, Picture | undefined>();

  constructor(
    private readonly data: SceneData,
    private readonly outer: Assets,
  ) {}

  style: Assets['style'] = (name) => this.outer.style(name);
  asset: Assets['asset'] = (type, name) => this.outer.asset(type, name);
  /**
   * Without an answer from outside, the name itself serves as the font.
   */
  font(name: string): string {
    return this.outer.font?.(name) ?? name;
  }

  /** The first frame of a sprite or texture sheet; it knows the others. */
  picture(name: string): Picture | undefined {
    // If a sprite and a sheet share a name, the sprite wins.
    const [sprite, sheet] = [named(this.data.sprite, name), named(this.data.textureSheet, name)];
    // From here on the scene owns the name: if its texture is missing the answer is undefined, and
    // the outer assets aren't asked for the same name.
    if (!sprite && !sheet) return this.outer.picture(name);
    if (!this.#pictures.has(name)) this.#pictures.set(name, sprite ? this.#sprite(sprite) : this.#sheet(sheet!));
    return this.#pictures.get(name);
  }
  #sprite(sprite: SceneData['sprite'][number]): Picture | undefined {
    // Asks the outer assets and not `this`, so a sprite named like its own texture can't look
    // itself up without end. Only the texture is taken; the frames bring their own rectangles.
    const texture = this.outer.picture(sprite.textureName)?.texture;
    return texture && spriteOf(this.data, sprite, texture);
  }
  #sheet({ textures }: SceneData['textureSheet'][number]): Picture | undefined {
    // A texture that isn't found keeps its place as undefined, so that the numbers of the later
    // frames don't shift.
    const frames = picked(this.data.texts, textures, 'text').map((texture) => this.outer.picture(texture));
    const first = frames.find(Boolean);
    // Copied, because `frames` must not end up on the outer picture. With the first of three
    // textures missing, the second gives the sheet its own look.
    return first && { ...first, frames };
  }

  /** Nothing where its texture is missing. */
  mesh(name: string): Mesh | undefined {
    const record = named(this.data.mesh, name);
    if (!record) return this.outer.mesh?.(name);
    // Goes through `this.picture`, so the texture name may also mean a sprite or sheet of this
    // scene.
    const picture = this.picture(record.textureName);
    return picture && { ...meshOf(this.data, record), picture };
  }
  skinnedMesh(name: string): SkinnedMesh | undefined {
    const record = named(this.data.skinnedMesh, name);
    if (!record) return this.outer.skinnedMesh?.(name);
    const picture = this.picture(record.textureName);
    return picture && { ...skinnedMeshOf(this.data, record), picture };
  }
  glyphMap(name: string): GlyphMap | undefined {
    const record = named(this.data.glyphMap, name);
    if (!record) return this.outer.glyphMap?.(name);
    const picture = this.picture(record.textureName);
    return picture && fontOf(this.data, record, picture);
  }
  file(name: string): Uint8Array | undefined {
    const record = named(this.data.file, name);
    // The bytes are packed four to a word, and `length` cuts off the filling: 5 bytes take 2
    // words, and the view shows 5 of their 8 bytes. Each call makes a new buffer.
    return record ? new Uint8Array(Int32Array.from(record.words).buffer).subarray(0, record.length) : this.outer.file?.(name);
  }
  particles(name: string): readonly ParticleLayerResource[] | undefined {
    const record = named(this.data.particleSystem, name);
    return record ? layersOf(this.data, record) : this.outer.particles?.(name);
  }
  physics(): PhysicsRecords {
    return this.data;
  }
  polylineSheet(name: string): PolylineSheet | undefined {
    const record = named(this.data.polyline, name);
    return record ? linesOf(this.data, record) : this.outer.polylineSheet?.(name);
  }
}

/** Finds what is broken in them while the file is read, and answers the names of all pictures that they need. */
export function checkResources(data: SceneData): string[] {
  // Run only for their checks; the results are dropped.
  each(data, 'polyline', (sheet) => linesOf(data, sheet));
  each(data, 'physicsPolygonShape', checkPolygon);
  // In the entries with `&&` the left side is there for its checks. It is an array or object, so
  // the name on the right is the result. Names can repeat or be empty here; `planOf` sorts that
  // out.
  return [
    each(data, 'particleSystem', (system) => layersOf(data, system).flatMap(picturesOf)).flat(),
    each(data, 'sprite', ({ frames, textureName }) => picked(data.spriteFrame, frames, 'sprite frame') && textureName),
    each(data, 'textureSheet', ({ textures }) => picked(data.texts, textures, 'text')).flat(),
    each(data, 'mesh', (mesh) => meshOf(data, mesh) && mesh.textureName),
    each(data, 'skinnedMesh', (mesh) => skinnedMeshOf(data, mesh) && mesh.textureName),
    each(data, 'glyphMap', (map) => glyphsOf(data, map) && map.textureName),
  ].flat();
}
/**
 * When this is false, `SceneFile.create` hands the outer assets straight to the nodes, without a
 * `Resources` around them. A new kind of record that is looked up by name has to be listed here.
 */
export const hasResources = (data: SceneData): boolean =>
  [
    data.sprite,
    data.textureSheet,
    data.mesh,
    data.skinnedMesh,
    data.glyphMap,
    data.polyline,
    data.particleSystem,
    data.file,
    data.physicsBodyDef,
  ].some(({ length }) => length > 0);

/** Its first frame, if it has any. */
export function spriteOf(data: SceneData, { name, frames: indices }: SceneData['sprite'][number], texture: Texture): Picture | undefined {
  // All frames share this one array, which is still being filled while they point to it. So
  // indices 4, 5, 6 give three pictures that each know all three, and a single index gives a
  // picture without `frames`.
  const frames: Picture[] = [];
  for (const index of indices)
    frames.push({ texture, ...at(`sprite "${name}"`, () => frameOf(data, index, texture)), ...(indices.length > 1 && { frames }) });
  return frames[0];
}

function frameOf(data: SceneData, index: number, texture: Texture): Omit<Picture, 'texture'> {
  const { sourceRectangle, offset, dimension, ninePatch } = entry(data.spriteFrame, index, 'sprite frame');
  const { x, y, width, height } = sourceRectangle;
  // Touching the edge is allowed: in a texture 64 wide, a frame of width 4 fits at x 60, but not
  // at 61.
  if (x < 0 || y < 0 || x + width > texture.width || y + height > texture.height)
    throw new Error(`Its frame ${width}×${height} at ${x}, ${y} lies outside its texture of ${texture.width}×${texture.height}.`);
  // The nine-patch gives its middle part, and the borders follow from it: a width of 100 with a
  // middle of 50 starting at 20 leaves 20 on the left and 30 on the right. A middle without width
  // means no borders in that direction.
  const [left, right] = ninePatch.width > 0 ? [ninePatch.x, dimension.width - ninePatch.x - ninePatch.width] : [0, 0];
  const [top, bottom] = ninePatch.height > 0 ? [ninePatch.y, dimension.height - ninePatch.y - ninePatch.height] : [0, 0];
  // Units recorded under the same index replace all four values together, the borders included.
  const { slice, ...units } = data.frameUnits[index] ?? {
    scale: 1,
    size: [dimension.width, dimension.height],
    offset: [offset.x, offset.y],
    slice: [left, top, right, bottom],
  };
  // Put as a negated condition so that NaN fails as well. A middle that reaches past the frame
  // shows up here as a negative border.
  if (!(units.scale > 0 && Math.min(...units.size, ...slice) >= 0)) throw new Error('Its frame has no size, or corners that are larger.');
  return { at: [x, y, width, height], ...units, ...(slice.some(Boolean) && { slice }) };
}

/** All texts of a font share it. Its frames fit only the texture for which they were read. */
const fonts = new WeakMap<SceneData['glyphMap'][number], GlyphMap>();
function fontOf(data: SceneData, record: SceneData['glyphMap'][number], picture: Picture): GlyphMap {
  const known = fonts.get(record);
  // Compares textures and not pictures, since the picture object may be another one for the same
  // texture. A different texture replaces the stored font.
  if (known?.picture.texture === picture.texture) return known;
  const font = { picture: { ...picture }, lineHeight: record.lineHeight, glyphs: glyphsOf(data, record) };
  fonts.set(record, font);
  return font;
}

function glyphsOf(data: SceneData, { frames, lineHeight }: SceneData['glyphMap'][number]): GlyphMap['glyphs'] {
  if (lineHeight <= 0) throw new Error(`Its lines are ${lineHeight} high.`);
  const glyphs = new Map<number, SceneData['glyphFrame']>();
  // Frames with codes 65, 66, 65 give 65 two layers, in the order of the record.
  for (const frame of picked(data.glyphFrame, frames, 'glyph frame')) glyphs.set(frame.id, [...(glyphs.get(frame.id) ?? []), frame]);
  return glyphs;
}

function meshOf(data: SceneData, { forms, indices, corners, size }: SceneData['mesh'][number]): Omit<Mesh, 'picture'> {
  const vertices = picked(data.lists, forms, 'list').map((form) => picked(data.meshVertex, form, 'mesh vertex'));
  // 12 indices suit triangles as well as quads, 7 suit neither.
  if (vertices.length === 0 || (corners !== 3 && corners !== 4) || indices.length % corners > 0)
    throw new Error(`It has ${vertices.length} forms, and ${indices.length} indices for faces of ${corners} corners.`);
  // The forms share one list of indices, so every form needs a vertex for each of them.
  for (const form of vertices) picked(form, indices, 'vertex');
  return { forms: vertices, indices, corners, size };
}

/** The bone vertices follow each other in the order of the skinned ones. */
function skinnedMeshOf(data: SceneData, record: SceneData['skinnedMesh'][number]): Omit<SkinnedMesh, 'picture'> {
  // A new array, which `splice` below may use up without touching the record.
  const bones = picked(data.boneVertex, record.boneVertices, 'bone vertex');
  const vertices = picked(data.skinnedVertex, record.vertices, 'skinned vertex').map(({ boneVertexCount, uv }) => {
    if (boneVertexCount > bones.length) throw new Error(`A vertex has ${boneVertexCount} bone vertices, but ${bones.length} are left.`);
    // Takes the next run from the front, so the vertices must be handled in order. Of 5 bone
    // vertices, counts of 2 and 3 take the first two and then the other three; one more vertex
    // with a count of 1 would throw.
    return { uv, bones: bones.splice(0, boneVertexCount) };
  });
  picked(vertices, record.indices, 'vertex');
  return { vertices, indices: record.indices };
}

/**
 * Each list alternates between the index of a point and the index of its colour, so 4 numbers make
 * 2 points. A colour index without an entry gives white, and `>>> 0` turns a negative integer into
 * the unsigned number with the same bits.
 */
const linesOf = (data: SceneData, { lines }: SceneData['polyline'][number]): PolylineSheet =>
  picked(data.lists, lines, 'list').map((pairs) =>
    Array.from({ length: pairs.length >> 1 }, (_, i) => ({
      point: entry(data.vector, pairs[2 * i]!, 'vector'),
      color: (data.int[pairs[2 * i + 1]!] ?? WHITE) >>> 0,
    })),
  );
