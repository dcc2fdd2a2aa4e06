import { expect, test } from 'vitest';
import { start, type Start } from './testkit.ts';

const open = { percentageOpenedNewUser: 100, percentageOpenedOldUser: 100, percentageForcedNewUser: 100, percentageForcedOldUser: 100 };
const offer = (...languages: readonly (readonly [code: string, opening?: object])[]) => ({
  'languages.json': {
    languages: languages.map(([isoCode, opening]) => ({
      isoCode,
      platformParams: [{ clientTypeGroup: 'GooglePlay', availableFromVersion: '1.0', ...open, ...opening }],
    })),
  },
});

interface Case {
  readonly why: string;
  readonly speaks?: string;
  readonly german?: object;
  readonly stored?: Readonly<Record<string, string>>;
  /** Their language, then those that they may change to. */
  readonly gets: string;
}
test.each<Case>([
  { why: 'that of their device', gets: 'de: en de jp' },
  { why: 'Japanese has a name of its own here', speaks: 'ja-JP', gets: 'jp: en de jp' },
  { why: 'their own choice counts most', stored: { userSelectedLanguage: 'en' }, gets: 'en: en de jp' },
  { why: 'nobody is switched to it', german: { percentageForcedNewUser: 0 }, gets: 'en: en de jp' },
  { why: 'it is for another store', german: { clientTypeGroup: 'amazon' }, gets: 'en: en jp' },
  { why: 'it needs a newer app', german: { availableFromVersion: '1.1' }, gets: 'en: en jp' },
  { why: 'it is for those who speak it', speaks: 'fr', german: { availableOnlyIfPreferred: true }, gets: 'en: en jp' },
  {
    why: 'old players have a share of their own',
    german: { percentageOpenedOldUser: 40 },
    stored: { languageRandomRoll: '41' },
    gets: 'en: en jp',
  },
  { why: 'testers have them all', german: { percentageOpenedNewUser: 0 }, stored: { internalLanguages: 'true' }, gets: 'de: en de jp' },
  { why: 'a device that does not tell leaves them the choice', speaks: 'error', gets: 'en: en de jp' },
])('the language of a player: $why', async ({ speaks = 'de-AT', german = {}, stored = {}, gets }) => {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  await start({ query: { language: speaks }, server: offer(['en'], ['de', german], ['jp']) });
  expect(`${app_vars.language}: ${app_vars.supportedLanguagesIso!.join(' ')}`).toBe(gets);
});

test.each<Start>([{ server: offer(['en']) }, { server: { 'languages.json': 500 } }])('without a choice there is no globe', async (how) => {
  const app = await start(how);
  expect([app.at, app_vars.language, app.placeOf('globe')]).toEqual(['login', 'en', undefined]);
});

test.each([{ missing: '?' }, { missing: 'de/login_or.png' }])('they choose German, and keep it; $missing is missing', async (how) => {
  const app = await start(how);
  for (const button of ['globe', 'languages/de', 'languages/ok', 'guest'] as const) await app.tap(button);
  const covered = app.at;
  await app.tap('languages/close');
  const told = app_vars.esdata!['LANGUAGE_SELECTOR_LANGUAGE_SELECTED'];
  await start();
  expect([covered, told, app_vars.language]).toEqual([
    'languageSwitcher',
    [{ source: 'Login Page', currentLanguage: 'en', newLanguage: 'de' }],
    'de',
  ]);
});

test('a long list follows the finger, and what it was dragged by is not chosen', async () => {
  const codes = ['en', 'de', 'es', 'fr', 'it', 'pt', 'ru', 'zh-tw', 'zh-tw', 'jp'];
  const app = await start({ server: offer(...codes.map((code) => [code] as const)) });
  await app.tap('globe');
  const from = app.placeOf('languages/it')!;
  app.touch('mousedown', from);
  app.touch('mouseup', { x: from.x, y: from.y - 200 });
  for (let frame = 0; frame < 60; frame++) window.__drawPreloader!();
  const hasChosen = app.placeOf('languages/ok') !== undefined;
  for (const button of ['languages/jp', 'languages/ok'] as const) await app.tap(button);
  expect([hasChosen, app_vars.language]).toEqual([false, 'jp']);
});
