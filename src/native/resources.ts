/** Files for the screens before the game: from the app's cache on phones, else as any page gets them. */

import { minutes } from '../runtime/durations.ts';
import { ResourceType } from './api.ts';

const defaultTimeout = minutes(5);

/** On phones it is the app's own record, which has the same size and id as an image element, but comes three frames sooner. */
export const loadImage = (uri: string): Promise<HTMLImageElement> =>
  loadResource(
    uri,
    'IMAGE',
    (address) =>
      new Promise((done, fail) => {
        const image = new Image();
        image.crossOrigin = 'anonymous';
        image.addEventListener('load', () => done(image));
        image.addEventListener('error', () => fail(buildError('NATIVE_ERROR', 'Unable to open resource', uri, 'IMAGE')));
        image.src = address;
      }),
  );

export const loadText = (uri: string): Promise<string> => loadResource(uri, 'TEXT', async (address) => (await fetch(address)).text());

type Type = 'IMAGE' | 'TEXT';

function loadResource<T>(uri: string, type: Type, inPage: (address: string) => Promise<T>): Promise<T> {
  return new Promise((done, fail) => {
    const late = () => fail(buildError('TIMEOUT_ERROR', `Resource loading timeout ${defaultTimeout}ms exceeded`, uri, type));
    const timer = setTimeout(late, defaultTimeout);
    // What came with the app lies at the root of a page.
    const loading = globalThis.__native ? fromHost<T>(uri, type) : inPage(uri.replace(/^public\//, '/'));
    void loading.then(done, fail).finally(() => clearTimeout(timer));
  });
}

async function fromHost<T>(uri: string, type: Type): Promise<T> {
  const host = globalThis.__native!;
  const failed = (reason: string, cause?: unknown) => buildError('NATIVE_ERROR', reason, uri, type, cause);
  await new Promise((done) => host.preloadResource(uri, ResourceType[type], done)).catch((cause: unknown) => {
    throw failed('Failed preload call of resource', cause);
  });
  let resource: unknown;
  try {
    resource = host.openResource(uri, ResourceType[type]);
  } catch (cause) {
    throw failed('Failed opening of resource', cause);
  }
  if (resource === undefined || resource === null) throw failed('Unable to open resource');
  return resource as T;
}

const buildError = (name: 'TIMEOUT_ERROR' | 'NATIVE_ERROR', reason: string, uri: string, type: Type, cause: unknown = '') =>
  Object.assign(new Error(`${reason}, resource type ${type}, uri "${uri}".${String(cause)}`), { name });
