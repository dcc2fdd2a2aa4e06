import { ResourceType } from '../../native/api.ts';
import { isPhone } from '../../native/environment.ts';
import { Category, logger } from '../../runtime/log.ts';

const log = logger('EmbeddedAssets', Category.RESOURCES);

/** Heights of the screens for which an app may bring pictures. */
const resolutions = [480, 640, 720];

/** By the kind of package. Fields that end in "-version" name further versions that are there too. */
type VersioningFile = Readonly<Record<string, readonly Readonly<Record<string, string>>[]>>;
type Packages = ReadonlyMap<string, { readonly type: string; readonly versions: readonly string[] }>;

const folderOf = (height: number) => `${isPhone ? 'public/' : ''}assets/${height}W`;

/** Finds out which packages came with the app, so that the game need not download them. */
export async function readEmbeddedAssets(): Promise<void> {
  const lists = await Promise.all(resolutions.map(async (height) => [height, await packagesOf(height)] as const));
  const embedded = new Map(lists.filter(([, packages]) => packages));
  if (isPhone) app_vars.embeddedResolutions = [...embedded.keys()];
  app_vars.assetsPathResolver = (id, version, language) => {
    const height = app_vars.client_assets_group ?? 0;
    const entry = embedded.get(height)?.get(id || 'localization');
    if (!entry?.versions.includes(version) || language !== 'en') return null;
    return [folderOf(height), entry.type, id, version, language].filter(Boolean).join('/');
  };
}

/** What can't be read is not there: the game fetches it. */
async function packagesOf(height: number): Promise<Packages | undefined> {
  const address = `${folderOf(height)}/tiny.assets.json`;
  try {
    const text = isPhone ? globalThis.__native?.openResource(address, ResourceType.TEXT) : await textAt(address);
    return typeof text === 'string' ? buildRoot(JSON.parse(text)) : undefined;
  } catch (error) {
    log.warn(`${address} can't be read`, error);
    return undefined;
  }
}
const textAt = (address: string) => fetch(address).then((answer) => (answer.ok ? answer.text() : undefined));

const buildRoot = (file: VersioningFile): Packages =>
  new Map(
    Object.entries(file).flatMap(([type, entries]) =>
      entries.map((entry) => {
        const versions = Object.entries(entry).flatMap(([field, value]) => (/(^|-)version$/.test(field) ? [value] : []));
        return [entry['id']!, { type, versions }] as const;
      }),
    ),
  );
