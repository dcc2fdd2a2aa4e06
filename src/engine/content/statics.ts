import { Category, logger } from '../../runtime/log.ts';
import { answered } from '../../runtime/too-long.ts';
import { unzip } from './zip.ts';

const log = logger('Statics', Category.RESOURCES);

/** What a page may offer the game. */
interface Page {
  /** Hands over a zip of packages, or null when it has none. Its files are named `<package id>/<file>`. */
  loadStatics?(done: (zip: ArrayBuffer | Uint8Array | null) => void): void;
  readonly client_config?: { readonly download_retry_count?: unknown };
}

/** Milliseconds for all attempts together. On phones the first screen must come within twice this time. */
const patience = 30_000;

/** The files that the page has brought along. Without them everything is downloaded as usual. */
export const staticFiles = (page = globalThis as Page): Promise<ReadonlyMap<string, Uint8Array>> =>
  answered(load(page), 'the zip of the page', patience).catch((error: unknown) => {
    log.warn('The game starts without the files of the page', error);
    return new Map();
  });

async function load(page: Page): Promise<ReadonlyMap<string, Uint8Array>> {
  const retries = Math.max(0, parseInt(String(page.client_config?.download_retry_count), 10) || 0);
  for (let attempt = 0; page.loadStatics && attempt <= retries; attempt++)
    try {
      log.debug('Loading ZIP by client');
      const zip = await new Promise<ArrayBuffer | Uint8Array | null>((done) => page.loadStatics!(done));
      if (!zip) continue;
      log.debug(`ZipWebContentLoader::onLoadedFromWrapper data.size: ${zip.byteLength}`);
      const files = unzip(new Uint8Array(zip));
      if (files.size > 0) return files;
    } catch (error) {
      log.warn(`The zip of the page can't be read`, error);
    }
  return new Map();
}
