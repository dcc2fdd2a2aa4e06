/*
 * Loads the list of picture addresses and checks it before anything is looked up in it. Loading
 * hands the text to the reader, which either returns a complete manifest or throws an error that
 * tells what to mend. Lookups then go through `findAsset`, where "static" comes before any
 * language.
 */
import { loadText } from '../../native/resources.ts';
import { Category, logger } from '../../runtime/log.ts';

const log = logger('Preloader', Category.INIT);

/** Packages by id, each with the addresses of its pictures by asset id. Beside "static" there is one for each language. */
export type AssetsManifest = Readonly<Record<string, Readonly<Record<string, string>>>>;

const STATIC_COLLECTION_ID = 'static';
const uri = 'public/assets/configs/login_assets.json';

export async function loadAssetsManifest(defaultLanguage: string): Promise<AssetsManifest> {
  const text = await loadText(uri).catch(({ message }: Error) => {
    throw new Error(`Failed to load assets manifest by uri ${uri}.\n${message}`);
  });
  const manifest = readManifest(text, defaultLanguage);
  log.info(`INFO: Assets manifest loaded successfuly "${uri}"`);
  return manifest;
}

export function readManifest(text: string, defaultLanguage: string): AssetsManifest {
  // The whole text goes into the message, so that the log shows what was really received.
  const broken = (...lines: readonly string[]) => new Error([...lines, 'Manifest JSON:', text].join('\n'));
  let manifest: AssetsManifest | null;
  try {
    manifest = JSON.parse(text) as AssetsManifest | null;
  } catch (error) {
    throw broken(`Failed to parse manifest JSON. URI to manifest "${uri}".`, String(error));
  }
  // The text "null" is valid JSON and gets past the parser.
  if (!manifest) throw broken(`Parsing manifest result is NULL. URI to manifest ${uri}`);
  if (!manifest[STATIC_COLLECTION_ID]) throw broken(`Manifest has to contain "static" assets package. URI to manifest ${uri}`);
  // Each picture of a language must also be in the default language, which can then stand in for
  // the others. With "en" as default, an id that is in "fr" alone throws. The static package is
  // exempt, as it serves all languages.
  for (const [language, assets] of Object.entries(manifest))
    for (const id of language === STATIC_COLLECTION_ID ? [] : Object.keys(assets))
      if (!manifest[defaultLanguage]?.[id])
        throw broken(
          `Asset "${id}" from "${language}" language pack is not presented in "${defaultLanguage}" package as default`,
          `Please, add default version of this asset to "${defaultLanguage}" package`,
          'or relocate this asset to "static" package',
          `Manifest URI: ${uri},`,
        );
  return manifest;
}

/** The address of a picture: from the static package, else from the first of the languages that has it. */
export const findAsset = (manifest: AssetsManifest, id: string, ...languages: readonly string[]): string | undefined =>
  [STATIC_COLLECTION_ID, ...languages].map((name) => manifest[name]?.[id]).find(Boolean);
