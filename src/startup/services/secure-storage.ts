import { edition } from '../../host/environment.ts';
import { plugin } from '../../host/plugins.ts';
import { Category, logger } from '../../runtime/log.ts';

const log = logger('SecureStorage', Category.INIT);

/** Android has none that is worth its name. */
const storage = () => (edition.platform === 'android' ? undefined : plugin('secureStorage'));

async function tried<T>(what: string, work: () => Promise<T> | undefined): Promise<T | undefined> {
  try {
    return await work();
  } catch (error) {
    log.error(`Error ${what} in secure storage`, error);
    return undefined;
  }
}

/** Texts that outlive the app. Whatever goes wrong looks as if nothing had been there. */
export const secureStorage = {
  get: (key: string): Promise<string | undefined> => tried(`get ${key}`, () => storage()?.get(key)),
  set: (key: string, value: string): Promise<void> => tried(`set ${key}`, () => storage()?.set(key, value)),
  remove: (key: string): Promise<void> => tried(`remove ${key}`, () => storage()?.remove(key)),
};
