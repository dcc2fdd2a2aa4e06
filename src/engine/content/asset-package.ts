import { strFromU8, unzipSync } from 'fflate';
import type { Disposable } from '../../runtime/signal.ts';
import { type Picture, Texture } from '../render/texture.ts';
import { SceneFile } from '../scenes/scene-file.ts';
import { type Downloads, reading } from './downloads.ts';
import type { AssetEntry, FrameSheet, Manifest, TextStyles } from './package.ts';

/** A package in memory. Of sounds and videos it has only the entries: they come when they are played. */
export class AssetPackage implements Disposable {
  folder = '';
  readonly assets = new Map<string, AssetEntry>();
  readonly pictures = new Map<string, Picture>();
  styles: TextStyles = {};
  readonly fonts = new Map<string, Uint8Array>();
  /** By their path within the package. */
  #scenes: Readonly<Record<string, Uint8Array>> = {};
  readonly #read = new Map<string, SceneFile>();
  #textures: readonly Texture[] = [];

  /**
   * Loads the package from a folder of the asset server. When it comes again, from the folder of another texture set,
   * its pictures change in place and all at once.
   */
  async load(folder: string, downloads: Downloads, urgency: number): Promise<void> {
    const get = (file: string) => downloads.get(`${folder}/${file}`, urgency);
    const { sizeInfo, assets } = await manifestOf(folder, downloads, urgency);
    const textures = new Map<string, Texture>();
    const [bundle] = await Promise.all([
      sizeInfo ? get('package.wbip').then((file) => file.arrayBuffer()) : undefined,
      ...assets.map(async (asset) => {
        if (asset.type === 'image')
          textures.set(asset.name, new Texture(await downloads.picture(`${folder}/${asset.webp ?? asset.url}`, urgency)));
        if (asset.type === 'font' && !this.fonts.has(asset.name))
          this.fonts.set(asset.name, new Uint8Array(await (await get(asset.url)).arrayBuffer()));
      }),
    ]);
    reading(`${folder}/package.wbip`, () => {
      const files = bundle ? unzipSync(new Uint8Array(bundle)) : {};
      const { 'frames.json': frames, 'styles.json': styles, ...scenes } = files;
      const pictures = frames ? picturesOf(JSON.parse(strFromU8(frames)), textures) : [];
      this.styles = styles ? JSON.parse(strFromU8(styles)) : {};
      this.#scenes = scenes;
      for (const [name, picture] of pictures) this.pictures.set(name, Object.assign(this.pictures.get(name) ?? {}, picture));
    });
    this.dispose();
    this.#textures = [...textures.values()];
    for (const asset of assets) this.assets.set(asset.name, asset);
    this.folder = folder;
  }

  hasScene(name: string): boolean {
    return name in this.#scenes;
  }

  scene(path: string, name: string): SceneFile {
    const known = this.#read.get(name);
    if (known) return known;
    const bytes = this.#scenes[name];
    if (!bytes) throw new Error(`There is no scene ${path}: ${this.folder} has ${Object.keys(this.#scenes).join(', ') || 'none'}.`);
    const file = new SceneFile(bytes, path);
    this.#read.set(name, file);
    return file;
  }

  /** Megabytes on the graphics card. */
  get size(): number {
    return this.#textures.reduce((sum, { width, height }) => sum + (width * height * 4) / 2 ** 20, 0);
  }

  /** Gives the textures back. The package can be loaded again; who holds its pictures then sees them again. */
  dispose(): void {
    for (const texture of this.#textures) texture.dispose();
    this.#textures = [];
  }
}

async function manifestOf(folder: string, downloads: Downloads, urgency?: number) {
  const address = `${folder}/package-html5.json`;
  const text = await (await downloads.get(address, urgency)).text();
  return reading(address, () => {
    const manifest: Manifest = JSON.parse(text);
    if (manifest?.constructor !== Object) throw new Error('This is no manifest.');
    const assets = assetsOf(manifest);
    const broken = assets.findIndex((asset) => !asset?.name || !('url' in asset || 'urls' in asset));
    if (broken >= 0) throw new Error(`Asset ${broken} has no name or no file: ${JSON.stringify(assets[broken])}`);
    return { sizeInfo: manifest.sizeInfo, assets };
  });
}

/** Of the files that `load` waits for. */
export async function bytesOf(folder: string, downloads: Downloads): Promise<number> {
  const { sizeInfo, assets } = await manifestOf(folder, downloads);
  const sizes = assets.map((asset) => (asset.type === 'image' && (asset.webp ? asset.size_webp : asset.size)) || 0);
  return sizes.reduce((sum, size) => sum + size, Math.trunc(sizeInfo?.sizeWBip ?? 0));
}

/** Sub-packages come with their parent, unless they are lazy. */
const assetsOf = ({ assets = [], subPacks = [] }: Manifest): AssetEntry[] => [
  ...assets,
  ...subPacks.filter(({ lazy }) => !lazy).flatMap(assetsOf),
];

const picturesOf = ({ scale, frames }: FrameSheet, textures: ReadonlyMap<string, Texture>): [string, Picture][] =>
  Object.entries(frames).map(([name, frame]) => {
    const texture = textures.get(frame.texture);
    if (!texture) throw new Error(`The picture "${name}" lies in a texture "${frame.texture}", which the manifest doesn't have.`);
    const picture = { scale, ...frame, texture };
    if (!isWhole(picture)) throw new Error(`The picture "${name}" has no size, or no place in its texture: ${JSON.stringify(frame)}`);
    return [name, picture];
  });

const isWhole = ({ texture, at, size, scale }: Picture) =>
  scale > 0 &&
  size?.[0] >= 0 &&
  size[1] >= 0 &&
  at?.[0] >= 0 &&
  at[1] >= 0 &&
  at[0] + at[2] <= texture.width &&
  at[1] + at[3] <= texture.height;
