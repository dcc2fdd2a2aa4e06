import { type HostApi, ResponseKind } from '../../src/native/api.ts';

const { URL, XMLHttpRequest } = globalThis;
const page = `${location.origin}/`;
const timedOut = 28;

/** All that the app asks for is on this computer. */
const detours: readonly (readonly [from: string | RegExp, to: string])[] = [
  [/^https:\/\/\w+\.glimmerbay\.example/, ''],
  [/^public\//, '/'], // what came with the app
  [/\/stage\/qp_crossplatform\/config\/\w+\.json/, '/mirabond/qp_crossplatform/config/prod.json'], // every stage is the same server
  [/^.*\/clients\/Glimmerbay\/[\d.]+\//, '/client/'], // and every version the same game
  [/^.*\/clients\/Glimmerbay\/[\d.]+\.zip$/, '/client/game.js'],
];
/** The app of somebody else: its package lies apart, and the web server's rules are those of `docs/release.md`. */
const detoursOfStrangers = (store: string): typeof detours => [
  [/^https:\/\/\w+\.glimmerbay\.example/, ''],
  [/^(?=(public|client)\/)/, `/app/${store}/`],
  [/^\/server\/mirabond\/qp_fb_en_client\/(assets\/(\d+W|sounds)\/.+)/, '/$1'],
  [/^\/server\/mirabond\/qp_fb_en_client\/clients\/Glimmerbay\/(.+)/, `/app/${store}/updates/$1`],
];

/** An app has addresses on the web, and files of its own package. */
export const isOfApp = (address: string): boolean => /^(public|client)\//.test(address);
const isForApps = (address: string) => isOfApp(address) || /^(https?|data):/.test(address);
const rules = { isPage: false, detours };
export const actAsStranger = (store: string): void => void (rules.detours = detoursOfStrangers(store));
/** Development screens ask for files as a page does. */
export const actAsPage = (): void => void (rules.isPage = true);

export function resolve(address: string): string {
  if (!rules.isPage && !isForApps(address)) throw new Error(`"${address}" is neither on the web nor in the app's package.`);
  const there = rules.detours.reduce((address, [from, to]) => address.replace(from, to), address);
  return new URL(there, page).href;
}

export const http: Pick<HostApi, '__httpRequest'> = {
  __httpRequest(address, method, body, kind, headers, done, progress, headed, timeoutMs, isAsync) {
    const request = new XMLHttpRequest();
    const headersOf = () => `HTTP/1.1 ${request.status} ${request.statusText}\r\n${request.getAllResponseHeaders()}`;
    const end = (error?: number) => done(request.status, error ? null : request.response, headersOf(), error);
    request.open(method, resolve(address), isAsync);
    request.responseType = kind === ResponseKind.BYTES ? 'arraybuffer' : 'text';
    if (isAsync) request.timeout = timeoutMs;
    for (const header of headers) request.setRequestHeader(...(header.split(/: (.*)/s, 2) as [string, string]));
    request.addEventListener('readystatechange', () => {
      if (request.readyState === request.HEADERS_RECEIVED) headed(request.status, headersOf());
    });
    request.addEventListener('progress', ({ loaded, total }) => progress(loaded, total));
    request.addEventListener('load', () => end());
    request.addEventListener('error', () => end(7)); // no connection
    request.addEventListener('timeout', () => end(timedOut));
    request.send(body as XMLHttpRequestBodyInit | null);
  },
};
