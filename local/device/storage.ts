import type { HostApi } from '../../src/native/api.ts';

/** Texts by key, as the page has them from the runs before. */
export type Kept = readonly (readonly [key: string, value: string])[];

/** Keeps texts where scripts get them at once, and tells `write` of each change; without a value the text has gone. */
export function storageFrom(kept: Kept, write: (key: string, value?: string) => void): Partial<HostApi> {
  const texts = new Map(kept);
  const put = (key: string, value: string) => {
    texts.set(key, value);
    write(key, value);
  };
  const remove = (key: string) => {
    texts.delete(key);
    write(key);
  };
  const isOfAccount = (key: string) => key.startsWith(account);
  const plain = () => [...texts.keys()].filter((key) => !isOfAccount(key));
  return {
    __storageGet: (key) => texts.get(key),
    __storagePut: put,
    __storageDelete: remove,
    __storageClear: () => plain().forEach(remove),
    __storageGetAllKeys: plain,
    __setKeyValueToAccountStorage: (key, value) => put(account + key, value),
    __getKeyValueFromAccountStorage: (key, otherwise) => texts.get(account + key) ?? otherwise,
  };
}
const account = 'account:';
