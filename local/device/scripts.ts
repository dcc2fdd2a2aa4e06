import { host } from '../../src/native/api.ts';
import { actAsPage } from './network.ts';

/** What the phone can run after the bridge, by the names that `phone.html?script=` takes. */
const scripts: Readonly<Record<string, () => Promise<unknown>>> = {
  'smoke-test': () => import('../../src/native/smoke-test.ts'),
  game: () =>
    new Promise<void>((done, fail) =>
      host.__loadScript('client/early-preloader.js', done, () => fail(new Error('Its first script could not be loaded.'))),
    ),
};
/** `phone.html?screen=` opens a development screen, as in a browser. */
const screens = import.meta.env.DEV ? import.meta.glob(['../screens/*.ts', '!**/*.test.ts']) : {};

export async function run(wanted: Readonly<Record<string, string>>, go: (query: string) => void): Promise<void> {
  const { script = 'game', screen } = wanted;
  const start = screen ? screens[`../screens/${screen}.ts`] : scripts[script];
  if (!start)
    throw new Error(`There is no script "${screen ?? script}". There are: ${Object.keys({ ...scripts, ...screens }).join(', ')}.`);
  if (screen) {
    actAsPage();
    lendQuery(wanted, go);
    addEventListener('error', ({ error }) => console.error(error)); // the game does that itself
  }
  await start();
}

/** Development screens read and change the page's query. The game has none on a phone. */
function lendQuery(wanted: Readonly<Record<string, string>>, go: (query: string) => void): void {
  const query = new URLSearchParams();
  for (const [name, value] of Object.entries(wanted)) query.set(name, value);
  const value = Object.defineProperty(location, 'search', { get: () => `?${query.toString()}`, set: go });
  Object.defineProperty(globalThis, 'location', { value });
}
