/*
 * Translates the names that the screens use for pictures into the asset ids of the manifest. Fixed
 * pictures come from a table, the language buttons from a pattern. The built-in pictures have the
 * shape of one manifest package and use the same asset ids, so an id from `assetIdOf` finds its
 * address in either.
 */
import type { AssetsManifest } from './manifest.ts';

/** The asset ids of the start-up screens' pictures. All wording is in them, since there are no fonts yet. */
const ids = {
  splash: 'splash',
  'splash-upright': 'splash_upright',
  'remembered-splash': 'remembered_splash',
  login: 'login_bg_embedded_text',
  'login-upright': 'login_bg_upright',
  coins: 'login_coins',
  chest: 'login_chest',
  overlay: 'overlay',
  loading: 'loading_text',
  dot: 'loading_dot',
  globe: 'switch',
  facebook: 'facebook_signin_btn',
  google: 'google_play_games_signin_btn',
  apple: 'apple_signin_btn',
  guest: 'guest_signin_btn',
  or: 'login_or',
  terms: 'login_terms',
  genericError: 'generic_error_popup',
  connectionError: 'connection_error_popup',
  loginError: 'login_error_popup',
  'button-retry': 'generic_error_popup_btn',
  'button-ok': 'login_error_popup_btn',
  'languages/panel': 'lang_switcher_bg',
  'languages/title': 'lang_switcher_title',
  'languages/caption': 'lang_switcher_caption',
  'languages/close': 'lang_switcher_btn_x_up',
  'languages/close-pressed': 'lang_switcher_btn_x_down',
  'languages/ok': 'lang_switcher_btn_ok_on',
  'languages/ok-disabled': 'lang_switcher_btn_ok_off',
  'languages/track': 'lang_switcher_scrollbar_track',
  'languages/thumb': 'lang_switcher_scrollbar_thumb',
} as const;

/** Beside those: the button of each language, "languages/de" and "languages/de-chosen". */
export type Picture = keyof typeof ids | `languages/${string}`;

export function assetIdOf(picture: Picture): string {
  // The table has to come first: "languages/ok" would fit the pattern below too, and would be
  // taken for the button of a language called "ok".
  if (picture in ids) return ids[picture as keyof typeof ids];
  // The code is matched lazily, which leaves the ending to the second group: "languages/de-chosen"
  // gives "de" and "-chosen". A greedy match would swallow both. The type `Picture` ensures a
  // match, since a name outside the table starts with "languages/".
  const [, code, isChosen] = /^languages\/(.*?)(-chosen)?$/.exec(picture)!;
  // So "languages/de" becomes "lang_switcher_de_vacant", and its chosen form
  // "lang_switcher_de_active".
  return `lang_switcher_${code}_${isChosen ? 'active' : 'vacant'}`;
}

/** The splash comes before the manifest, and the messages must come when it doesn't. */
export const builtInPictures: AssetsManifest[string] = Object.fromEntries(
  Object.entries({
    splash: 'splash.webp',
    splash_upright: 'splash-upright.webp',
    overlay: 'overlay.png',
    loading_text: 'loading_text.png',
    loading_dot: 'loading_dot.png',
    generic_error_popup: 'generic_error_popup.webp',
    generic_error_popup_btn: 'generic_error_popup_btn.webp',
    connection_error_popup: 'connection_error_popup.webp',
    login_error_popup: 'login_error_popup.webp',
    login_error_popup_btn: 'login_error_popup_btn.webp',
  }).map(([id, file]) => [id, `public/assets/images/${file}`]),
);
