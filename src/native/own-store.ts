import type { Market } from './editions.ts';

/** The store that this app is for: `npm run app amazon`. Only an app's first script knows it, since a newer game serves the apps of all stores. */
export const ownStore = ((import.meta.env.APP_STORE as string | undefined) ?? 'googleplay') as Market;
