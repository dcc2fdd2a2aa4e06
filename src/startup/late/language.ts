import { env, isPhone } from '../../native/environment.ts';
import { load } from '../../native/http.ts';
import { tryToAsk } from '../../native/plugins.ts';
import { Category, logger } from '../../runtime/log.ts';
import { flag, list, num, type Of, reader, text } from '../../runtime/record.ts';
import { compareVersions } from '../../runtime/server/version.ts';
import { postpone } from '../services/analytics.ts';
import { storedRoll } from '../services/stored.ts';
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
const roll = (key: string) => storedRoll(key, () => Math.max(1, Math.floor(Math.random() * 100)));
const isSame = (a: string, b: string) => a.slice(0, 2).toLowerCase() === b.slice(0, 2).toLowerCase();

/** Finds the language in which the game starts, and those that the player may change to. */
export async function chooseLanguage(): Promise<void> {
  app_vars.language = app_vars.buildLanguage = env.language;
  app_vars.languageForced = false;
  try {
    const configured = load(`${stageRoot()}qp_fb_en_client/config/${env.languagesConfig}`, { isFresh: !env.release });
    const [own, answer] = await Promise.all([deviceLanguage(), configured]);
    log.info(`Languages initialization. Client version: ${env.marketVersion}. Device language: ${own}. Platform: ${env.market}`);
    const profileLanguage = localStorage.getItem(keys.chosen);
    const open = openLanguages(readLanguages(answer).languages, own);
    const supportedLanguages = open.map(({ isoCode }) => isoCode);
    log.info(`Profile language: ${profileLanguage}`);
    log.info(`Supported languages: ${JSON.stringify(supportedLanguages)}`);
    Object.assign(app_vars, { preferredLanguages: [own], supportedLanguages: open, supportedLanguagesIso: supportedLanguages });
    const currentLanguage = (app_vars.language = languageOf(open, own));
    const isLanguageForced = app_vars.languageForced;
    postpone('LANGUAGE_IS_SELECTED', { profileLanguage, supportedLanguages, preferredLanguages: [own], currentLanguage, isLanguageForced });
    log.info(`CurrentLanguage is set to ${currentLanguage}. Is language forced: ${isLanguageForced}`);
  } catch (error) {
    log.error('Language detecting flow failed! Fallback to English.', error);
  }
}

async function deviceLanguage(): Promise<string> {
  const preferred = isPhone && (await tryToAsk('language', (plug) => plug.preferred()));
  if (isPhone && !preferred) log.error(`Failed to receive device language. Assigned "${env.language}" as default.`);
  return (preferred || env.language).slice(0, 2).toLowerCase();
}

/** The player has chosen for themselves. */
export function keepLanguage(language: string): void {
  log.info(`Saving profile language as ${language}`);
  app_vars.language = language;
  localStorage.setItem(keys.chosen, language);
}

/** Testers open all languages by a link. */
export function hearLink(link: string | null): void {
  if (link?.includes(keys.internal)) localStorage.setItem(keys.internal, String(!link.includes(`${keys.internal}Clean`)));
}

/** A language as it is for this player: with the shares of those like them for whom it is open, and who are switched to it. */
interface Open extends Pick<Language, 'isoCode' | 'name'> {
  readonly platformParams: Of<typeof Opening> & { readonly percentage: number; readonly percentageForced: number };
}

function openLanguages(languages: readonly Language[], own: string): Open[] {
  const isNew = localStorage.getItem(keys.open) === null;
  const mine = roll(keys.open);
  const isTester = localStorage.getItem(keys.internal) === 'true';
  log.info(`Is new user: ${isNew}`);
  if (isTester) log.warn("User is in internal list. Filtering by percentages won't be applied!");
  else log.info(`User percentages is ${mine}. Languages opened by this value and more will be available for user`);
  return languages.flatMap(({ isoCode, name, platformParams }) =>
    platformParams
      .filter((opening) => opening.clientTypeGroup.toLowerCase() === env.market)
      .filter((opening) => !opening.availableOnlyIfPreferred || isSame(own, isoCode))
      .filter((opening) => compareVersions(env.marketVersion, opening.availableFromVersion) >= 0)
      .map((opening) => ({ isoCode, name, platformParams: { ...opening, ...sharesOf(opening, isNew) } }))
      .filter(({ platformParams }) => isTester || mine <= platformParams.percentage),
  );
}

const sharesOf = (opening: Of<typeof Opening>, isNew: boolean) => ({
  percentage: isNew ? opening.percentageOpenedNewUser : opening.percentageOpenedOldUser,
  percentageForced: isNew ? opening.percentageForcedNewUser : opening.percentageForcedOldUser,
});

function languageOf(open: readonly Open[], own: string): string {
  const find = (code: string | null) => (code ? open.find(({ isoCode }) => isSame(isoCode, code)) : undefined);
  const chosen = localStorage.getItem(keys.chosen);
  if (find(chosen)) return chosen!;
  if (open.length === 0) log.error('No supported languages for user, fallback to EN');
  else if (chosen) log.warn(`Language ' ${chosen}' is not supported!`);
  const mine = find(own) ?? find(own === 'ja' ? 'jp' : null); // as our servers call Japanese
  const code = mine?.isoCode.toLowerCase() ?? env.language;
  if (!mine || code === env.language || roll(keys.forced) > mine.platformParams.percentageForced) return env.language;
  keepLanguage(code);
  app_vars.languageForced = true;
  return code;
}
