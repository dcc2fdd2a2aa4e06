import type { ImageCache } from './platform.ts';

/** Milliseconds. Some browsers never answer when they are asked for a database, or for what is in it. */
const patience = { open: 500, read: 5000 };
const store = 'images';

const answerTo = <T>(request: IDBRequest<T>) =>
  new Promise<T>((done, fail) => {
    request.addEventListener('success', () => done(request.result));
    request.addEventListener('error', () => fail(request.error));
  });

const within = <T>(ms: number, answer: Promise<T>) => Promise.race([answer, new Promise<never>((_, fail) => setTimeout(fail, ms))]);

/** Images in the browser's database. It is only a help: whatever fails here counts as "not there". */
export function webImageCache(name: string): ImageCache {
  const open = async () => {
    const request = indexedDB.open(name);
    request.addEventListener('upgradeneeded', () => request.result.createObjectStore(store).createIndex('tag', 'tag'));
    return within(patience.open, answerTo(request));
  };
  const opened = open().catch(() => undefined);
  const using = <T>(mode: IDBTransactionMode, work: (images: IDBObjectStore) => Promise<T>) =>
    opened.then((database) => database && work(database.transaction(store, mode).objectStore(store))).catch(() => undefined);
  return {
    get: (key) =>
      using('readonly', async (images) => (await within(patience.read, answerTo<{ file: Blob } | undefined>(images.get(key))))?.file),
    put: (key, file, { tag, version }) =>
      void using('readwrite', async (images) => {
        for (const other of await answerTo(images.index('tag').getAllKeys(tag)))
          if (!String(other).startsWith(`${version}/`)) images.delete(other);
        images.put({ tag, file }, key);
      }),
    drop: async (tag) =>
      void (await using('readwrite', async (images) => {
        for (const key of await answerTo(images.index('tag').getAllKeys(tag))) images.delete(key);
      })),
    async clear() {
      const images = (await opened)?.transaction(store, 'readwrite').objectStore(store);
      if (images) await answerTo(images.clear());
    },
  };
}
