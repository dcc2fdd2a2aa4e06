import { showFilm } from './film.ts';
import { pluginsFor } from './plugins.ts';

/** Gives a page the advertisements that players of the app have: `/?ads=cancel`, `error` or `stuck`, `/?consent=cancel`. */
export function openAds(): void {
  const query = Object.fromEntries(new URLSearchParams(location.search));
  const { ads, consent } = pluginsFor(query, (address) => void window.open(address), undefined, showFilm);
  if (ads && consent) Object.assign(window, { appLovinPlugin: ads, usercentricsPlugin: consent });
}
