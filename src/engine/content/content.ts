import { Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { sum } from '../../runtime/numbers.ts';
import { type Disposable, Signal } from '../../runtime/signal.ts';
import { once } from '../../runtime/turns.ts';
import type { Game } from '../game/game.ts';
import { settle } from '../layout/layout.ts';
import type { SceneNode } from '../nodes/node.ts';
import { givenAssets } from '../platform/given-assets.ts';
import type { Files } from '../platform/platform.ts';
import { webFiles } from '../platform/web-files.ts';
import type { Picture } from '../render/texture.ts';
import type { Resources } from '../scenes/resources.ts';
import type { TextStyle } from '../text/style.ts';
import { TextNode } from '../text/text-node.ts';
import { Typefaces } from '../text/typeface.ts';
import { AssetPackage, type FolderDescription } from './asset-package.ts';
import type { Assets, Located } from './assets.ts';
import { Downloads, isWebAddress, NOW, reading, SOON } from './downloads.ts';
import { concatPaths, filesOf, manifestIn } from './manifest.ts';
import { type AssetEntry, designUnits, type PackageList, type TextureSet, textureSets } from './package.ts';
import { staticFiles } from './statics.ts';

const log = logger('Content', Category.RESOURCES);

/** Everybody sees its pictures, text styles and sounds. */
const common = 'Common';
/** Megabytes of packages that nobody holds any more: they stay for the next time, and the oldest go first. */
const spare = 64;

/** A package as the asset server lists it. */
interface ListedFolder extends FolderDescription {
  readonly version: string;
}

interface Held {
  readonly pack: AssetPackage;
  /** What its resources know by name. */
  readonly names: Assets;
  /** Nothing while it isn't in memory. */
  loaded: Promise<void> | undefined;
  holders: number;
}

const soundsOf = (held?: Held) => [...(held?.pack.assets.values() ?? [])].flatMap(({ type, name }) => (type === 'sound' ? name : []));

/** What the game has downloaded, by the names that scenes and code use. */
export class Content implements Assets {
  readonly typefaces;
  readonly downloads;
  /** The package with this id is no longer in memory. */
  readonly onUnloadPackage = new Signal<string>();
  /** The list of packages could not be had, or makes no sense. */
  readonly listFailed = new Signal<{ readonly address: string; readonly error: unknown; readonly isInvalid: boolean }>();
  /** A package keeps its old pictures, since the new ones have not come. */
  readonly renewalFailed = new Signal<{ readonly id: string; readonly error: unknown }>();
  /** The text for a key, in the player's language. A text that is no key stays as it is. */
  translate = (key: string): string => key;
  readonly #packages = new Map<string, Held>();
  #ordered: readonly Held[] | undefined;
  readonly #views = new Map<string, Assets>();
  /** The packages are known. */
  #listed: Promise<void> | undefined;
  #set: TextureSet = textureSets[0];
  /** Where each package lies in this set. */
  #folders: ReadonlyMap<string, ListedFolder> = new Map();

  constructor(
    private readonly game: Game,
    files: Files = webFiles,
    private readonly address = givenAssets.server,
  ) {
    this.downloads = new Downloads(files, address);
    this.typefaces = new Typefaces(files.writeWord);
    game.life.own(() => this.#disposePackages());
  }

  #disposePackages(): void {
    for (const { pack } of this.#packages.values()) pack.dispose();
  }
  /** For good, and with what is kept on the device. Only a new start brings the pictures back. */
  async clear(): Promise<void> {
    this.#disposePackages();
    await this.downloads.clear();
  }

  /** Learns which packages there are, and loads what everybody needs. Whoever asks for something meanwhile waits. */
  start = once(() => this.#start());
  async #start(): Promise<void> {
    this.#listed = Promise.all([staticFiles(), this.#choose(this.#fitting)]).then(([files]) => this.#handOver(files));
    await this.open(common);
    this.game.resized.add(() => void this.#refine().catch((error) => log.warn('The finer pictures have not come', error)));
  }

  #handOver(files: ReadonlyMap<string, Uint8Array>): void {
    for (const [name, bytes] of files) {
      const id = this.packageOf(name);
      if (name.startsWith(`${id}/`)) this.downloads.handedOver.set(this.#folderOf(id).path + name.slice(id.length), bytes);
    }
  }

  /** Loads a package: one of the list, or by the address of its folder on the web. It stays at least until whoever has opened it disposes of the handle. */
  async open(id: string, urgency = NOW): Promise<Disposable> {
    await this.#listed;
    const held: Held = this.#packages.get(id) ?? { pack: new AssetPackage(), names: this.#namesOf(id), holders: 0, loaded: undefined };
    this.#touch(id, held);
    const loaded = (held.loaded ??= this.#load(id, held.pack, urgency));
    held.holders++; // already now, or it could be given away while it comes
    try {
      await loaded;
    } catch (error) {
      held.holders--;
      if (held.loaded === loaded) held.loaded = undefined; // whoever asks next tries again
      throw error;
    }
    let isOpen = true;
    return {
      dispose: () => {
        if (isOpen && --held.holders === 0) this.#spare(id, held);
        isOpen = false;
      },
    };
  }

  async #load(id: string, pack: AssetPackage, urgency: number): Promise<void> {
    await pack.load(this.#folderOf(id), this.downloads, urgency);
    this.#addFonts(id, pack);
  }

  /** Like `open`, with one of the package's lazy sub-packages. */
  async openSubPack(id: string, packName: string, urgency = NOW): Promise<Disposable> {
    const held = await this.open(id, urgency);
    const { pack } = this.#packages.get(id)!;
    try {
      await pack.loadSubPack(packName, this.#folderOf(id), this.downloads, urgency);
    } catch (error) {
      held.dispose();
      throw error;
    }
    this.#addFonts(id, pack);
    return held;
  }

  #addFonts(id: string, { fonts }: AssetPackage): void {
    const { typefaces } = this;
    const missed = [...fonts].flatMap(([name, font]) => [
      typefaces.addFont(`${id}/${name}`, font),
      !typefaces.hasFont(name) && typefaces.addFont(name, font), // the first of a name is also that of packages without one
    ]);
    if (!missed.includes(true)) return;
    // What was written without its font is wrong in every letter and in its width.
    this.game.repaint();
    for (const text of this.game.screen.all(TextNode)) text.fits();
    settle(this.game);
  }

  /** Bytes of the pictures and scenes that opening these packages would download. 0 where that can't be found out. */
  async getAssetsSize(...ids: readonly string[]): Promise<number> {
    try {
      await this.#listed;
      const manifests = await Promise.all([...new Set(ids)].map((id) => manifestIn(this.#folderOf(id).path, this.downloads)));
      return sum(manifests.map(({ bytes }) => bytes));
    } catch (error) {
      log.warn(`The size of ${ids.join(', ')} is unknown`, error);
      return 0;
    }
  }

  /** Frees a package at once, unless somebody holds it: for those that come by the hundred. */
  drop(id: string): void {
    const held = this.#packages.get(id);
    if (held && held.holders === 0) this.#unload(id, held);
  }

  /** Frees a package that nobody holds, and the room that it takes on the device. Whoever opens it again downloads it again. */
  async remove(id: string): Promise<void> {
    await this.#listed;
    if (this.#packages.get(id)?.holders) return;
    this.drop(id);
    this.#packages.get(id)?.pack.forget();
    const { downloads } = this;
    const { path, cache } = this.#folderOf(id);
    if (cache) await downloads.forget(cache);
    if (!downloads.files.forget) return;
    for (const file of filesOf(await manifestIn(path, downloads))) downloads.files.forget(concatPaths(path, file));
  }

  /** Never fails: whoever has let go of a package couldn't do anything about it. */
  #unload(id: string, held: Held): void {
    if (!held.loaded) return;
    log.debug(`::unloadPackage:: for package #${id}`);
    held.loaded = undefined;
    try {
      held.pack.dispose();
      this.onUnloadPackage.emit(id);
    } catch (error) {
      log.error('GbContentManagerResolver::unloadPackage: unload package', error);
    }
  }

  #touch(id: string, held: Held): void {
    this.#packages.delete(id);
    this.#packages.set(id, held);
    this.#ordered = undefined;
  }

  /**
   * The packages in the order in which names are looked for: the latest first, and what is common to all last. A scene touches
   * several before it looks for its pictures.
   */
  get #latest(): readonly Held[] {
    if (this.#ordered) return this.#ordered;
    const latest = [...this.#packages].flatMap(([id, held]) => (id === common ? [] : held)).reverse();
    if (this.#packages.has(common)) latest.push(this.#packages.get(common)!);
    return (this.#ordered = latest);
  }

  /** Keeps what was let go, the latest first, as long as there is room. */
  #spare(id: string, held: Held): void {
    this.#touch(id, held);
    let size = 0;
    for (const [id, one] of [...this.#packages].reverse()) if (one.holders === 0 && (size += one.pack.size) > spare) this.#unload(id, one);
  }

  /** A new tree of a scene's nodes. What it shows stays in memory until the tree is disposed of. */
  async scene(path: string): Promise<SceneNode> {
    await this.#listed;
    const listed = this.packageOf(path);
    const id = listed === common && isWebAddress(path) ? path.slice(0, path.lastIndexOf('/')) : listed;
    const shown = new Life();
    const hold = async (id: string) => void shown.own(await this.open(id));
    try {
      await hold(id);
      const file = this.#packages.get(id)!.pack.scene(path, path.slice(id.length + 1));
      if (file.lacksAddOns) await file.loadAddOns();
      await Promise.all([...new Set([common, ...file.assets.map((name) => this.packageOf(name))])].map(hold));
      const root = file.create(this.game, this.in(id));
      root.life.own(() => shown.end());
      return root;
    } catch (error) {
      shown.end();
      log.warn(`Content not loaded async by reason: ${String(error)}`);
      throw error;
    }
  }

  /** Whether a package that is open has this scene. */
  hasScene(path: string): boolean {
    const id = this.packageOf(path);
    return this.#packages.get(id)?.pack.hasScene(path.slice(id.length + 1)) ?? false;
  }

  /** Like `scene`, within the frame, for a caller who keeps its package and those of its pictures open. */
  sceneNow(path: string): SceneNode {
    const isOpen = (id: string) => this.#packages.get(id)?.holders;
    const id = this.packageOf(path);
    const file = isOpen(id) ? this.#packages.get(id)!.pack.scene(path, path.slice(id.length + 1)) : undefined;
    const closed = [id, ...(file?.assets ?? []).map((name) => this.packageOf(name))].find((each) => !isOpen(each));
    if (!file || closed) throw new Error(`The scene ${path} needs the package "${closed}", which nobody has opened.`);
    return file.create(this.game, this.in(id));
  }

  /** Where the files of a package lie that is or was in memory. */
  folderOf(id: string): string | undefined {
    return this.#packages.get(id)?.pack.folder;
  }

  /** The packages that somebody uses now. */
  get opened(): readonly string[] {
    return [...this.#packages].flatMap(([id, { holders }]) => (holders > 0 ? id : []));
  }

  /** The package in which a scene or picture lies: the longest one that begins its path. */
  packageOf(path: string): string {
    for (let end = path.length; end > 0; end = path.lastIndexOf('/', end - 1)) {
      const folder = path.slice(0, end);
      if (this.#folders.has(folder) || (this.#packages.has(folder) && isWebAddress(folder))) return folder;
    }
    return common;
  }

  /** Names as a package means them: its own things first. */
  in(id: string): Assets {
    const known = this.#views.get(id);
    if (known) return known;
    const names = this.#namesOf(id);
    const shared = <T>(name: string, look: (resources: Resources) => T | undefined) =>
      this.#find(name, id, (pack, itsNames) => {
        const resources = pack.resources(itsNames);
        return resources && look(resources);
      });
    const view: Assets = {
      ...names,
      picture: (name) => names.picture(name) ?? shared(name, (all) => all.picture(name)),
      mesh: (name) => shared(name, (all) => all.mesh(name)),
      skinnedMesh: (name) => shared(name, (all) => all.skinnedMesh(name)),
      glyphMap: (name) => shared(name, (all) => all.glyphMap(name)),
      polylineSheet: (name) => shared(name, (all) => all.polylineSheet(name)),
      particles: (name) => shared(name, (all) => all.particles(name)),
    };
    this.#views.set(id, view);
    return view;
  }

  #namesOf(id: string): Assets {
    return {
      picture: (name) => this.picture(name, id),
      style: (name) => this.style(name, id),
      asset: (type, name) => this.asset(type, name, id),
      file: (name) => this.file(name, id),
      font: (name) => (this.#packages.get(id)?.pack.fonts.has(name) ? `${id}/${name}` : name),
    };
  }

  picture(name: string, home?: string): Picture | undefined {
    return this.#find(name, home, ({ pictures }) => pictures.get(name));
  }

  /** A file of a package's bundle, by its name there. */
  file(name: string, home?: string): Uint8Array | undefined {
    return this.#find(name, home, (pack) => pack.file(name));
  }

  style(name: string, home?: string): TextStyle {
    const style = this.#find(name, home, ({ styles }) => styles[name]);
    if (!style) throw new Error(`There is no text style "${name}" in the packages ${[...this.#packages.keys()].join(', ')}.`);
    return style;
  }

  asset<T extends AssetEntry['type']>(type: T, name: string, home?: string): Located<T> {
    const found = this.#find(name, home, ({ assets, folder }) => {
      const entry = assets.get(name);
      return entry?.type === type && ({ ...entry, folder } as Located<T>);
    });
    if (!found) throw new Error(`No package that is open has the ${type} "${name}".`);
    return found;
  }

  /** Names of all sounds in the packages that are open. */
  get sounds(): string[] {
    return this.#latest.flatMap((held) => (held.holders > 0 ? soundsOf(held) : []));
  }
  /** Those that belong to no screen. */
  get commonSounds(): string[] {
    return soundsOf(this.#packages.get(common));
  }

  /** A package that nobody holds answers only for itself, and for names with a folder, which are the same everywhere. */
  #find<T>(name: string, home: string | undefined, look: (pack: AssetPackage, names: Assets) => T | undefined | false): T | undefined {
    const own = home === undefined ? undefined : this.#packages.get(home);
    const first = own?.loaded && look(own.pack, own.names);
    if (first) return first;
    for (const { pack, names, loaded, holders } of this.#latest) {
      const found = loaded && look(pack, names);
      if (found && (holders > 0 || name.includes('/'))) return found;
    }
    return undefined;
  }

  #folderOf(id: string): FolderDescription {
    if (isWebAddress(id)) return { path: id, hasBip: true };
    const folder = this.#folders.get(id);
    if (!folder) throw new Error(`There is no asset package "${id}". Known are ${[...this.#folders.keys()].join(', ')}.`);
    return folder;
  }

  /** The one that was settled before the game, else the smallest that has a pixel for each one of the screen. */
  get #fitting(): TextureSet {
    if (givenAssets.set) return givenAssets.set as TextureSet;
    const pixels = this.game.screen.density * designUnits;
    return textureSets.find((set) => set >= pixels * 0.95) ?? textureSets.at(-1)!;
  }

  async #choose(set: TextureSet): Promise<void> {
    this.#folders = await this.#read(set);
    this.#set = set;
  }

  /** Where each package of a set lies on the asset server now. */
  async #read(set: TextureSet): Promise<ReadonlyMap<string, ListedFolder>> {
    const address = `${this.address}/${set}W/tiny.assets.json`;
    const fail = (error: unknown, isInvalid: boolean): never => {
      this.listFailed.emit({ address, error, isInvalid });
      throw error;
    };
    const list = await this.downloads.get(address).then(
      (file) => file.text(),
      (error: unknown) => fail(error, false),
    );
    const folders = (types: PackageList) =>
      Object.entries(types).flatMap(([type, packages]) =>
        (packages ?? []).map(({ id, version, locale, hasBip }): [string, ListedFolder] => {
          const place = id === 'localization' ? '' : id;
          const folder = [`${this.address}/${set}W`, type, place, version, locale].filter(Boolean).join('/');
          // What comes with the game is needed at once, and isn't kept waiting for a database.
          const cache = type === 'static' ? undefined : { name: `dod_imageCache_${set}`, tag: id, version };
          return [id || 'localization', { path: givenAssets.packaged(set, place, version, locale) ?? folder, version, hasBip, cache }];
        }),
      );
    try {
      return reading(address, () => new Map(folders(JSON.parse(list))));
    } catch (error) {
      return fail(error, true);
    }
  }

  /** Of the packages that are in memory. */
  get versions(): readonly { readonly id: string; readonly version: string }[] {
    return [...this.#packages].flatMap(([id, { loaded }]) => {
      const listed = this.#folders.get(id);
      return loaded && listed ? { id, version: listed.version } : [];
    });
  }
  /** What the asset server has now. */
  offered = (): Promise<ReadonlyMap<string, ListedFolder>> => this.#read(this.#set);

  /** The window has grown: the pictures come again from a finer set. */
  async #refine(): Promise<void> {
    if (this.#fitting > this.#set) await this.renew(this.#fitting);
  }

  /** Loads again what is different on the asset server. Pictures change where they are shown. */
  async renew(set = this.#set): Promise<void> {
    await this.#choose(set);
    await this.#reload();
  }
  /** The same with these packages alone. */
  async renewOnly(ids: readonly string[]): Promise<void> {
    const offered = await this.offered();
    this.#folders = new Map([...this.#folders].map(([id, folder]) => [id, (ids.includes(id) && offered.get(id)) || folder]));
    await this.#reload();
  }
  async #reload(): Promise<void> {
    await Promise.all(
      [...this.#packages].map(async ([id, held]) => {
        if (!held.loaded) return;
        await held.loaded;
        const folder = this.#folderOf(id);
        if (folder.path !== held.pack.folder)
          await held.pack.load(folder, this.downloads, SOON).catch((error: unknown) => {
            this.renewalFailed.emit({ id, error });
            throw error;
          });
        if (!held.loaded) held.pack.dispose();
      }),
    );
    this.game.repaint();
  }
}
