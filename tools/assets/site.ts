/** The asset server's files, each made when somebody asks for it. What lies where: `src/engine/content/package.ts`. */

import { existsSync, readdirSync } from 'node:fs';
import { strToU8 } from 'fflate';
import { desktopStills, stills } from '../../assets/stills.ts';
import { type PackageEntry, type PackageType, type TextureSet, textureSets } from '../../src/engine/content/package.ts';
import { type Catalogue, type Plan, readCatalogue } from './catalogue.ts';
import { naming } from './errors.ts';
import { type AssetFile, packageFiles } from './package-files.ts';
import { soundFile, soundPath } from './sounds.ts';
import { stillOf } from './textures.ts';

export { freeCores } from './cores.ts';

const language = 'en';
const formats = ['ogg', 'mp3'] as const;
const licences = readdirSync('assets/licences');

type SoundMaker = () => Promise<string>;

/** Makes some files, and gives them with their paths. */
export type Job = () => Promise<(readonly [path: string, file: AssetFile])[]>;

export class AssetSite {
  #catalogue: Promise<Catalogue> | undefined;
  #built = new Map<string, ReturnType<typeof packageFiles>>();
  /** Of the packages whose list of files somebody has asked for. */
  readonly #sounds = new Map<string, SoundMaker>();

  constructor(private readonly read = readCatalogue) {}

  get catalogue(): Promise<Catalogue> {
    return (this.#catalogue ??= this.read());
  }

  /** What comes with an app: the packages that the game needs at once, and nothing else of them. */
  get embedded(): AssetSite {
    const site = new AssetSite(async () => {
      const { packages, problems } = await this.catalogue;
      return { packages: new Map([...packages].filter(([, { type }]) => type === 'static')), problems };
    });
    site.#built = this.#built;
    return site;
  }

  /** The file at this path below `assets/`, if there is one. */
  async file(path: string): Promise<AssetFile | undefined> {
    const file = await this.#find(path);
    if (typeof file !== 'string' || existsSync(file)) return file;
    this.#built.clear(); // the cache was emptied since
    return this.#find(path);
  }

  async #find(path: string): Promise<AssetFile | undefined> {
    const [top = '', ...below] = path.split('/');
    const name = below.join('/');
    if (top === 'images') return Object.hasOwn(stills, name) ? stillOf(name, stills[name]!) : undefined;
    if (Object.hasOwn(desktopStills, path)) return stillOf(path, desktopStills[path]!);
    if (top === 'licences') return licences.includes(name) ? `assets/licences/${name}` : undefined;

    const { packages } = await this.catalogue;
    if (top === 'sounds') {
      if (!this.#sounds.has(path)) for (const plan of packages.values()) this.#noteSounds(plan); // a page from before the last start
      return this.#sounds.get(path)?.();
    }
    const set = textureSets.find((set) => top === `${set}W`);
    if (set && name === 'tiny.assets.json') return listOf(packages.values());
    // Whatever version is asked for: a page that was loaded before a change gets what there is now.
    const plan = packages.get(below.slice(1, -3).join('/'));
    return set && plan && (await this.#build(plan, set)).get(below.at(-1)!);
  }

  /** Everything that players with these texture sets can download, in pieces. */
  async jobs(sets: readonly TextureSet[]): Promise<Job[]> {
    const plans = [...(await this.catalogue).packages.values()];
    const single = [
      ...Object.keys(stills).map((name) => `images/${name}`),
      ...Object.keys(desktopStills),
      ...licences.map((name) => `licences/${name}`),
      ...sets.map((set) => `${set}W/tiny.assets.json`),
    ];
    return [
      ...single.map((path): Job => async () => [[path, (await this.file(path))!]]),
      ...plans.flatMap((plan): Job[] => [
        ...sets.map((set): Job => async () => {
          const folder = `${set}W/${plan.type}/${plan.id}/${plan.version}/${language}`;
          return [...(await this.#build(plan, set))].map(([name, file]) => [`${folder}/${name}`, file]);
        }),
        () => Promise.all([...soundsOf(plan)].map(async ([path, make]) => [path, await make()] as const)),
      ]),
    ];
  }

  #noteSounds(plan: Plan): void {
    for (const [path, make] of soundsOf(plan)) this.#sounds.set(path, make);
  }

  #build(plan: Plan, set: TextureSet) {
    const key = `${set} ${plan.id}`;
    const files = this.#built.get(key) ?? naming(`The package "${plan.id}" can't be built`, () => packageFiles(plan, set));
    this.#built.set(key, files);
    files.then(
      () => this.#noteSounds(plan),
      () => this.#built.delete(key), // whoever asks next tries again
    );
    return files;
  }
}

function listOf(plans: Iterable<Plan>): Uint8Array {
  const types: { [type in PackageType]?: PackageEntry[] } = {};
  for (const { id, type, version, lazy = false } of plans) (types[type] ??= []).push({ id, version, locale: language, lazy });
  return strToU8(JSON.stringify(types));
}

/** The paths of a package's sound files, and what makes each. */
const soundsOf = (plan: Plan): Map<string, SoundMaker> =>
  new Map(
    Object.entries(plan.sounds ?? {}).flatMap(([name, sound]) => {
      const track = sound();
      return formats.map((format) => [`${soundPath(name, track)}.${format}`, () => soundFile(name, track, format)] as const);
    }),
  );
