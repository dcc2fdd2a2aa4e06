import { strFromU8 } from 'fflate';
import { Category, logger } from '../../runtime/log.ts';
import { sum } from '../../runtime/numbers.ts';
import type { Disposable } from '../../runtime/signal.ts';
import { type Picture, pictureOf, Texture, unsent } from '../render/texture.ts';
import type { SceneData } from '../scenes/file.ts';
import { Resources } from '../scenes/resources.ts';
import { SceneFile } from '../scenes/scene-file.ts';
import { type Font, readFont } from '../text/font-file.ts';
import type { Assets } from './assets.ts';
import { atlasFile, readAtlas } from './atlas.ts';
import { drawable, readCompressed, variantsOf } from './compressed.ts';
import { type Downloads, isLasting, NotFound, reading, Unreadable } from './downloads.ts';
import { concatPaths, manifestIn, type PackageManifest } from './manifest.ts';
import type { AssetEntry, FontEntry, ImageEntry, PvrEntry, TextStyles } from './package.ts';
import { readPvr } from './pvr.ts';
import { unzip } from './zip.ts';

const log = logger('PackageSceneV3Reader::readType', Category.RESOURCES);

/** Where a package lies. */
export interface FolderDescription {
  readonly path: string;
  /** Whether it has a bundle. Where that is unknown, one is looked for. */
  readonly hasBip?: boolean | undefined;
  /** Where its images are kept on the device, if they are. */
  readonly cache?: { readonly name: string; readonly tag: string; readonly version: string } | undefined;
}

/** Bytes of a bundle that stays in memory while its package doesn't. */
const little = 4096;

/** What `load` has brought. */
interface Loaded {
  // Nothing for an image or a font that can't be had.
  readonly textures: ReadonlyMap<string, Texture | undefined>;
  readonly fonts: ReadonlyMap<string, Font | undefined>;
}

/** A package in memory. Of sounds and videos it has only the entries: they come when they are played. */
export class AssetPackage implements Disposable {
  folder = '';
  readonly assets = new Map<string, AssetEntry>();
  /** Its sprites, and each image as a whole. */
  readonly pictures = new Map<string, Picture>();
  /** Those that it had when it was last in memory: somebody may still hold them. */
  readonly #former = new Map<string, WeakRef<Picture>>();
  styles: TextStyles = {};
  readonly fonts = new Map<string, Font>();
  /** By their path within the package. */
  #files: ReadonlyMap<string, Uint8Array> = new Map();
  readonly #read = new Map<string, SceneFile>();
  #shared: SceneData | undefined;
  #resources: Resources | undefined;
  #textures: readonly Texture[] = [];
  #subPacks: PackageManifest['subPacks'] = new Map();
  /** What it needs beside its images and fonts, where that is little: packages of pictures come and go all the time. */
  #kept: { readonly path: string; readonly manifest: PackageManifest; readonly bundle: Uint8Array | undefined } | undefined;
  /** The lazy sub-packages that were asked for. */
  readonly #asked = new Map<string, Promise<void>>();

  /**
   * Loads the package from a folder of the asset server. When it comes again, from the folder of another texture set,
   * its pictures change in place and all at once.
   */
  async load(folder: FolderDescription, downloads: Downloads, urgency: number): Promise<void> {
    const kept = this.#kept?.path === folder.path ? this.#kept : undefined;
    const manifest = kept?.manifest ?? (await manifestIn(folder.path, downloads, urgency));
    const assets = new Map(
      [manifest, ...[...this.#asked.keys()].flatMap((name) => manifest.subPacks.get(name) ?? [])].flatMap(({ assets }) => [...assets]),
    );
    const address = `${folder.path}/package.wbip`;
    const isSure = folder.hasBip ?? manifest.sizeWBip > 0;
    const bundleOrNone = (error: unknown) => (!isSure && error instanceof NotFound ? undefined : Promise.reject(error));
    const [bundle, loaded] = await Promise.all([
      kept ? kept.bundle : folder.hasBip === false ? undefined : downloads.bytes(address, urgency).catch(bundleOrNone),
      this.#fetch(assets, folder, downloads, urgency),
    ]);
    const { files, atlas, styles } = reading(address, () => {
      const files = bundle ? unzip(bundle) : new Map<string, Uint8Array>();
      const [atlas, styles] = [files.get(atlasFile), files.get('styles.json')];
      return { files, atlas: atlas && readAtlas(atlas, loaded.textures), styles: styles ? JSON.parse(strFromU8(styles)) : {} };
    });

    for (const texture of this.#textures) texture.dispose();
    this.#textures = [];
    this.#take(assets, loaded, atlas?.sprites);
    this.#shared = atlas?.more;
    this.#resources = undefined;
    this.styles = styles;
    this.#files = files;
    this.#read.clear();
    this.#subPacks = manifest.subPacks;
    this.folder = folder.path;
    const isLittle = folder.cache && (bundle?.length ?? 0) <= little;
    this.#kept = isLittle ? { path: folder.path, manifest, bundle } : undefined;
  }
  /** When it comes again, all of it is downloaded. */
  forget(): void {
    this.#kept = undefined;
  }

  /** Adds the assets of a lazy sub-package. They stay as long as the package does. */
  async loadSubPack(packName: string, folder: FolderDescription, downloads: Downloads, urgency: number): Promise<void> {
    const { assets } = this.#subPacks.get(packName) ?? {};
    if (!assets) throw new Error(`${this.folder} has no lazy sub-package "${packName}". It has: ${[...this.#subPacks.keys()].join(', ')}.`);
    const loading =
      this.#asked.get(packName) ?? this.#fetch(assets, folder, downloads, urgency).then((loaded) => this.#take(assets, loaded));
    this.#asked.set(packName, loading);
    loading.catch(() => this.#asked.delete(packName)); // whoever asks next tries again
    return loading;
  }

  async #fetch(
    assets: PackageManifest['assets'],
    { path, cache }: FolderDescription,
    downloads: Downloads,
    urgency: number,
  ): Promise<Loaded> {
    const unpacked = async (url: string) => {
      const address = concatPaths(path, url);
      const file = await downloads.bytes(address, urgency);
      return reading(address, () => drawable(readCompressed(file) ?? readPvr(file), downloads.compressedTextures));
    };
    const image = async (entry: ImageEntry | PvrEntry) => {
      const [url, alphaUrl] = variantsOf(entry.compressed, downloads.compressedTextures).map((key) => entry.compressed![key]!);
      if (url && alphaUrl) return Promise.all([unpacked(url), unpacked(alphaUrl)]).then(([colors, alphas]) => ({ ...colors, alphas }));
      if (url || entry.type === 'pvr') return unpacked(url ?? entry.url);
      return downloads.picture(concatPaths(path, entry.webp || entry.url), urgency, cache && { ...cache, image: entry.name });
    };
    const texture = async (entry: ImageEntry | PvrEntry) => new Texture(await image(entry));
    const font = async ({ name, urls }: FontEntry) => {
      const url = urls.woff ?? urls.ttf;
      if (!url) throw new Unreadable(`It is there as ${Object.keys(urls).join(', ')}, but needs "ttf" or "woff".`);
      const address = concatPaths(path, url);
      const file = await downloads.bytes(address, urgency);
      return reading(address, () => readFont(file, name));
    };
    /**
     * A scene without one of its pictures, or in the device's own letters, is better than no scene. A lost connection may
     * come back, so whoever asks next tries again.
     */
    const named = <E extends AssetEntry, T>(entries: readonly E[], load: (entry: E) => Promise<T>) =>
      Promise.all(
        entries.map(async (entry) => {
          const loaded = await load(entry).catch((error: unknown) => {
            if (!isLasting(error)) throw error;
            log.error(`Cannot read ${entry.type} "${entry.name}"`, error);
            return undefined;
          });
          return [entry.name, loaded] as const;
        }),
      );
    const entries = [...assets.values()];
    const images = entries.filter((entry) => entry.type === 'image' || entry.type === 'pvr');
    const fonts = entries.filter((entry) => entry.type === 'font').filter(({ name }) => !this.fonts.has(name));
    const [textures, read] = await Promise.all([named(images, texture), named(fonts, font)]);
    return { textures: new Map(textures), fonts: new Map(read) };
  }

  #take(assets: PackageManifest['assets'], loaded: Loaded, sprites: readonly (readonly [string, Picture])[] = []): void {
    const { fonts } = loaded;
    const textures = [...loaded.textures].flatMap(([name, texture]) => (texture ? [[name, texture] as const] : []));
    const images = textures.map(([name, texture]) => [name, pictureOf(texture)] as const);
    for (const [name, picture] of new Map([...images, ...sprites]))
      this.pictures.set(name, Object.assign(this.pictures.get(name) ?? this.#former.get(name)?.deref() ?? picture, picture));
    for (const [name, asset] of assets) this.assets.set(name, asset);
    for (const [name, font] of fonts) if (font) this.fonts.set(name, font);
    this.#textures = [...this.#textures, ...textures.map(([, texture]) => texture)];
    for (const [, texture] of textures) unsent.add(texture);
  }

  file(name: string): Uint8Array | undefined {
    return this.#files.get(name);
  }

  /** What its scenes share besides sprites, if they do. `names` are the pictures that they know. */
  resources(names: Assets): Resources | undefined {
    return (this.#resources ??= this.#shared && new Resources(this.#shared, names));
  }

  hasScene(name: string): boolean {
    return this.#files.has(name);
  }

  scene(path: string, name: string): SceneFile {
    const known = this.#read.get(name);
    if (known) return known;
    const bytes = this.#files.get(name);
    if (!bytes) throw new Error(`There is no scene ${path}: ${this.folder} has ${[...this.#files.keys()].join(', ') || 'none'}.`);
    try {
      return this.#read.set(name, new SceneFile(bytes, path)).get(name)!;
    } catch (error) {
      log.error(`In ${this.folder}`, error);
      throw error;
    }
  }

  /** Megabytes of its pictures, and of the scenes that were read from it. They take some fourteen times their files. */
  get size(): number {
    const pictures = this.#textures.map(({ width, height }) => width * height * 4);
    const scenes = Array.from(this.#read.keys(), (name) => this.#files.get(name)!.length * 14);
    return sum([...pictures, ...scenes]) / 2 ** 20;
  }

  /** Gives pictures and scenes back. The package can be loaded again; who still holds a picture then sees it again. */
  dispose(): void {
    for (const [name, picture] of this.pictures) this.#former.set(name, new WeakRef(picture));
    this.pictures.clear();
    for (const texture of this.#textures) texture.dispose();
    this.#textures = [];
    this.#files = new Map();
    this.#read.clear();
    this.#shared = undefined;
    this.#resources = undefined;
    this.#asked.clear();
  }
}
