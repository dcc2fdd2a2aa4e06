import { Category, logger } from '../../runtime/log.ts';
import { sum } from '../../runtime/numbers.ts';
import { variantsOf } from './compressed.ts';
import { type Downloads, reading } from './downloads.ts';
import type { AssetEntry, ImageEntry, Manifest } from './package.ts';

const log = logger('PackageManifest', Category.RESOURCES);

/** A manifest as it was read. */
export interface PackageManifest {
  /** By name; of two with one name, the later. Sub-packages that aren't lazy come with them. */
  readonly assets: ReadonlyMap<string, AssetEntry>;
  /** The lazy ones, by their `packName`. */
  readonly subPacks: ReadonlyMap<string, PackageManifest>;
  /** Bytes of its bundle; 0 where it doesn't say so, or has none. */
  readonly sizeWBip: number;
  /** Of its own images and its bundle. */
  readonly bytes: number;
}

export async function manifestIn(folder: string, downloads: Downloads, urgency?: number): Promise<PackageManifest> {
  const address = `${folder}/package-html5.json`;
  const text = await (await downloads.get(address, urgency)).text();
  return reading(address, () => manifestOf(JSON.parse(text), downloads.compressedTextures));
}

/** All files of a package, in whatever forms they are there. */
export function filesOf({ assets, subPacks }: PackageManifest): string[] {
  const entries: readonly (AssetEntry & Forms)[] = [assets, ...Array.from(subPacks.values(), (pack) => pack.assets)].flatMap((own) => [
    ...own.values(),
  ]);
  const files = entries.flatMap(({ url, webp, firstFrame, urls, compressed, firstFrames }) => [
    url,
    webp,
    firstFrame,
    ...[urls, compressed, ...Object.values(firstFrames ?? {})].flatMap((forms) => Object.values(forms ?? {})),
  ]);
  return ['package-html5.json', 'package.wbip', ...files].filter((file) => typeof file === 'string');
}
type Files = Readonly<Record<string, string | undefined>>;
interface Forms {
  readonly url?: string;
  readonly webp?: string;
  readonly firstFrame?: string;
  readonly urls?: Files;
  readonly compressed?: Files;
  readonly firstFrames?: Readonly<Record<string, Files | undefined>>;
}

/** Bytes of the variant that this device loads. */
function sizeOf({ compressed, sizes: told, webp, size, size_webp }: ImageEntry, formats: readonly string[]): number {
  const sizes = told ?? {};
  const variants = variantsOf(compressed, formats);
  if (variants[0] && sizes[variants[0]]) return sum(variants.map((key) => Number(sizes[key]) || 0));
  return Number(webp ? (sizes['image/webp'] ?? size_webp) : (sizes['image/png'] ?? size)) || 0;
}

function manifestOf(manifest: Manifest, formats: readonly string[]): PackageManifest {
  if (manifest?.constructor !== Object) throw new Error('This is no manifest.');
  const { sizeInfo } = manifest;
  const [listed, subPacks] = [manifest.assets ?? [], manifest.subPacks ?? []];
  const assets = listed.flatMap((asset) => usable(asset) ?? []);
  const own = new Map(assets.map((asset) => [asset.name, asset]));
  const inner = [...new Map(subPacks.map((pack) => [pack?.packName ?? pack, { pack, read: manifestOf(pack, formats) }])).values()];
  const sizeWBip = Math.trunc(sizeInfo?.sizeWBip ?? 0);
  const sizes = [...own.values()].map((asset) => (asset.type === 'image' ? sizeOf(asset, formats) : 0));
  return {
    assets: new Map([...own, ...inner.flatMap(({ pack, read }) => (pack.lazy ? [] : [...read.assets]))]),
    subPacks: new Map(inner.flatMap(({ pack, read }) => [...read.subPacks, ...(pack.lazy ? [[pack.packName ?? '', read] as const] : [])])),
    sizeWBip,
    bytes: sizes.reduce((sum, size) => sum + size, sizeWBip),
  };
}

const kinds: readonly unknown[] = ['image', 'pvr', 'sound', 'video', 'font'] satisfies AssetEntry['type'][];
/** Music is a sound. What has no file, or is newer than the game, is left out, and the package opens without it. */
function usable(given: AssetEntry): AssetEntry | undefined {
  const type: unknown = given?.type;
  const asset = type === 'music' ? ({ ...given, type: 'sound' } as AssetEntry) : given;
  if (kinds.includes(asset?.type) && typeof asset.name === 'string' && hasFile(asset)) return asset;
  log.warn(`An asset is left out: it needs a name, a file, and a kind of ${kinds.join(', ')}, but is ${JSON.stringify(given)}`);
  return undefined;
}

const hasFile = (asset: AssetEntry) =>
  asset.type === 'image' || asset.type === 'pvr' ? typeof asset.url === 'string' : asset.urls?.constructor === Object;

/** A file of a manifest may lie above its folder: `a/b` and `../c` are `a/c`. */
export function concatPaths(base: string, path: string): string {
  const [folders, parts] = [base.split('/'), path.replace(/^\//, '').split('/')];
  if (folders.at(-1) === '') folders.pop();
  for (; parts[0] === '..'; parts.shift()) folders.pop();
  return [...folders, ...parts].join('/');
}
