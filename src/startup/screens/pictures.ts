/** Files of the start-up screens. All wording is in the pictures, since there are no fonts yet. */
const plain = {
  splash: 'splash.webp',
  'splash-upright': 'splash-upright.webp',
  login: 'login_bg_embedded_text.webp',
  'login-upright': 'login-upright.webp',
  coins: 'login_coins.webp',
  chest: 'login_chest.webp',
  overlay: 'overlay.png',
  dot: 'loading_dot.png',
  globe: 'switch.webp',
  'languages/panel': 'language_switcher/bg.webp',
  'languages/close': 'language_switcher/Up_X_Close_btn.webp',
  'languages/close-pressed': 'language_switcher/Down_X_Close_btn.webp',
  'languages/ok': 'language_switcher/Collect_Btn.webp',
  'languages/ok-disabled': 'language_switcher/Disabled_Collect_Btn.webp',
  'languages/track': 'language_switcher/scrollbar_track.png',
  'languages/thumb': 'language_switcher/scrollbar_thumb.png',
} as const;

const worded = {
  facebook: 'facebook/fb_up_btn.webp',
  google: 'google/gpg_up_btn.webp',
  apple: 'apple/apple_up_btn.webp',
  guest: 'guest/guest_up_btn.webp',
  or: 'login_or.png',
  terms: 'login_terms.png',
  loading: 'loading_text.png',
  genericError: 'generic_error_popup.webp',
  connectionError: 'connection_error_popup.webp',
  loginError: 'login_error_popup.webp',
  'button-retry': 'generic_error_popup_btn.webp',
  'button-ok': 'login_error_popup_btn.webp',
  'languages/title': 'language_switcher/Title.webp',
  'languages/caption': 'language_switcher/txt.webp',
} as const;
/** Languages that have the pictures of `worded` in a folder of their own. */
const translated = new Set(['de']);

/** Languages that players can choose, if their texts are there. Each has its name on a button, dark and lit. */
export const languages = ['en', 'de', 'es', 'fr', 'it', 'jp', 'pt', 'ru', 'zh-tw'] as const;
export type Language = (typeof languages)[number];

export type Picture = keyof typeof plain | keyof typeof worded | `languages/${Language}` | `languages/${Language}-chosen`;

const files: Readonly<Record<string, string>> = {
  ...plain,
  ...worded,
  ...Object.fromEntries(
    languages.flatMap((code) => [
      [`languages/${code}`, `language_switcher/${code}/Disabed_Btn.webp`],
      [`languages/${code}-chosen`, `language_switcher/${code}/Active_button.webp`],
    ]),
  ),
};

/** The path of a picture below the folder of all pictures. */
export const fileOf = (picture: Picture, language: string): string =>
  picture in worded && translated.has(language) ? `${language}/${files[picture]}` : files[picture]!;
