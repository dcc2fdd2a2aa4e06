import { edition } from '../../native/environment.ts';
import { type Plugins, tryToAsk } from '../../native/plugins.ts';

/** Android has none that is worth its name. */
const use = async <T>(work: (storage: Plugins['secureStorage']) => Promise<T>) =>
  edition.platform === 'android' ? undefined : tryToAsk('secureStorage', work);

/** Texts that outlive the app. Whatever goes wrong looks as if nothing had been there. */
export const secureStorage = {
  get: (key: string): Promise<string | undefined> => use((storage) => storage.get(key)),
  set: (key: string, value: string): Promise<void> => use((storage) => storage.set(key, value)),
  /** Only where the storage itself has said that there is nothing. */
  setIfEmpty: (key: string, value: string): Promise<void> =>
    use(async (storage) => {
      if (!(await storage.get(key))) await storage.set(key, value);
    }),
  remove: (key: string): Promise<void> => use((storage) => storage.remove(key)),
};
