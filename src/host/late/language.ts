import { plugin } from '../../host/plugins.ts';
import { Category, logger } from '../../runtime/log.ts';
import { flag, list, num, type Of, reader, text } from '../../runtime/record.ts';
import { compareVersions } from '../../runtime/server/version.ts';
import { postpone, storedOnce } from '../../startup/services/analytics.ts';
import { env } from '../environment.ts';
import { load } from '../http.ts';
import { stageRoot } from './configuration.ts';

const log = logger('Language', Category.INIT);

/** For whom a language is open: shares of the players in a store, of 100. */
const Opening = {
  clientTypeGroup: text,
  availableOnlyIfPreferred: flag,
  availableFromVersion: text,
  percentageOpenedNewUser: num,
  percentageOpenedOldUser: num,
  percentageForcedNewUser: num,
  percentageForcedOldUser: num,
};
const Language = { isoCode: text, name: text, platformParams: list(Opening) };
const readLanguages = reader({ languages: list(Language) });
type Language = Of<typeof Language>;

const keys = { chosen: 'userSelectedLanguage', open: 'languageRandomRoll', forced: 'forcedRandomRoll', internal: 'internalLanguages' };

/** 1 to 99, and for good. */
const roll = (key: string) => Number(storedOnce(key, () => String(Math.max(1, Math.floor(Math.random() * 100)))));
const isSame = (a: string, b: string) => a.slice(0, 2).toLowerCase() === b.slice(0, 2).toLowerCase();

/** Finds the language in which the game starts, and those that the player may change to. */
export async function chooseLanguage(): Promise<void> {
  const standard = (app_vars.language = app_vars.buildLanguage = env.language);
  app_vars.languageForced = false;
  try {
    const own = ((await plugin('language')?.preferred()) ?? standard).slice(0, 2).toLowerCase();
    const { languages } = readLanguages(await load(`${stageRoot()}qp_fb_en_client/config/languages.json`));
    const open = openLanguages(languages, own);
    app_vars.preferredLanguages = [own];
    app_vars.supportedLanguages = open;
    app_vars.supportedLanguagesIso = open.map(({ isoCode }) => isoCode);
    app_vars.language = languageOf(open, own);
  } catch (error) {
    log.error('The languages are not known: English it is', error);
  }
  const { language: currentLanguage, supportedLanguagesIso: supportedLanguages, preferredLanguages, languageForced } = app_vars;
  const profileLanguage = localStorage.getItem(keys.chosen);
  postpone('LANGUAGE_IS_SELECTED', {
    profileLanguage,
    supportedLanguages,
    preferredLanguages,
    currentLanguage,
    isLanguageForced: languageForced,
  });
}

/** The player has chosen for himself. */
export function speak(language: string): void {
  app_vars.language = language;
  localStorage.setItem(keys.chosen, language);
}

/** Testers open all languages by a link. */
export function hearLink(link: string): void {
  if (link.includes(keys.internal)) localStorage.setItem(keys.internal, String(!link.includes(`${keys.internal}Clean`)));
}

/** Each language with its share of players that are switched to it. */
type Open = Pick<Language, 'isoCode' | 'name'> & { readonly forced: number };

function openLanguages(languages: readonly Language[], own: string): Open[] {
  const isNew = localStorage.getItem(keys.open) === null;
  const mine = roll(keys.open);
  const isTester = localStorage.getItem(keys.internal) === 'true';
  return languages.flatMap(({ isoCode, name, platformParams }) =>
    platformParams
      .filter((opening) => opening.clientTypeGroup.toLowerCase() === env.market)
      .filter((opening) => !opening.availableOnlyIfPreferred || isSame(own, isoCode))
      .filter((opening) => compareVersions(env.marketVersion, opening.availableFromVersion) >= 0)
      .filter((opening) => isTester || mine <= (isNew ? opening.percentageOpenedNewUser : opening.percentageOpenedOldUser))
      .map((opening) => ({ isoCode, name, forced: isNew ? opening.percentageForcedNewUser : opening.percentageForcedOldUser })),
  );
}

function languageOf(open: readonly Open[], own: string): string {
  const chosen = localStorage.getItem(keys.chosen);
  if (chosen && open.some(({ isoCode }) => isSame(isoCode, chosen))) return chosen;
  const japanese = isSame(own, 'ja') ? 'jp' : own; // as our servers call it
  const mine = open.find(({ isoCode }) => isSame(isoCode, own) || isSame(isoCode, japanese));
  if (!mine || mine.isoCode === env.language || roll(keys.forced) > mine.forced) return env.language;
  speak(mine.isoCode);
  app_vars.languageForced = true;
  return mine.isoCode;
}
