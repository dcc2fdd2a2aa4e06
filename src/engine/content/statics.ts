import { Category, logger } from '../../runtime/log.ts';
import { unzip } from './zip.ts';

const log = logger('Statics', Category.RESOURCES);

/** What a page may offer the game. */
interface Page {
  /** Hands over a zip of packages, or null when it has none. Its files are named `<package id>/<file>`. */
  loadStatics?(done: (zip: ArrayBuffer | Uint8Array | null) => void): void;
  readonly client_config?: { readonly download_retry_count?: unknown };
}

/** The files that the page has brought along. Without them everything is downloaded as usual. */
export async function staticFiles(page = globalThis as Page): Promise<ReadonlyMap<string, Uint8Array>> {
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
