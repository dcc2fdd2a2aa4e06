import { edition, env } from '../../native/environment.ts';
import { Category, logger } from '../../runtime/log.ts';
import { postpone } from '../services/analytics.ts';
import { Display, type Layer, type Point } from './display.ts';
import { languagesLayer, type LanguageScreen } from './languages.ts';
import { loginLayer, type LoginScreen } from './login.ts';
import { loadAssetsManifest } from './manifest.ts';
import { assetIdOf, type Picture } from './pictures.ts';
import { dimLayer, loadingLayer, messageLayer, rememberedSplashLayer, splashLayer } from './splash.ts';

const log = logger('Preloader', Category.INIT);

export type ScreenId = 'splashDefault' | 'splash' | 'login' | 'languageSwitcher' | 'loginError';
export type Trouble = 'genericError' | 'connectionError';

/** What the screens need of the start that they belong to. */
export interface Start extends Omit<LoginScreen, 'openLanguages'> {
  /** The player has chosen this language. */
  keepLanguage(language: string): void;
  /** A screen can't be shown. */
  fail(reason: unknown): void;
}

const source = 'Login Page';

/** The screens before the game. */
export class Screens {
  readonly #display: Display;
  readonly #screens: Readonly<Record<ScreenId, readonly Layer[]>>;
  readonly #troubles = {
    genericError: [messageLayer('genericError', 'button-retry', () => location.reload())],
    connectionError: [messageLayer('connectionError', 'button-retry', () => location.reload())],
  };
  readonly #languages: LanguageScreen;
  readonly #login: LoginScreen;
  /** What the player sees. */
  current: ScreenId | Trouble | undefined;
  #wanted: ScreenId | undefined;
  /** Nothing follows an error, and nothing the end. */
  #isOver = false;
  #hasSeenLanguages = false;

  constructor(
    canvas: HTMLCanvasElement,
    private readonly start: Start,
  ) {
    this.#display = new Display(canvas, { defaultLanguage: env.language, isDesk: edition.platform === 'windows' });
    this.#login = { isOffered: start.isOffered, choose: start.choose, openLanguages: undefined };
    this.#languages = {
      current: 'en',
      supported: [],
      offered: [],
      apply: (language) => void this.#change(language),
      close: () => void this.show('login'),
    };
    const [choice, loading] = [loginLayer(this.#login), loadingLayer()];
    const splash: Layer = (...at) => (this.#display.has('remembered-splash') ? rememberedSplashLayer : splashLayer)(...at);
    this.#screens = {
      splashDefault: [splashLayer, loading],
      splash: [splash, loading],
      login: [choice],
      languageSwitcher: [choice, languagesLayer(this.#languages)],
      loginError: [splash, messageLayer('loginError', 'button-ok', () => void this.show('login'))],
    };
  }

  /** The first picture. */
  async open(ownSplash: string): Promise<void> {
    await this.show('splashDefault');
    this.#fetchTroublePictures();
    if (ownSplash)
      this.#display
        .adopt('remembered-splash', ownSplash)
        .catch((error: unknown) => log.warn('The splash of the last time has gone', error));
  }

  /** Says where the pictures of all other screens are. */
  async loadManifest(): Promise<void> {
    this.#display.manifest = await loadAssetsManifest(env.language);
  }

  /** The screen that was asked for last comes as soon as its pictures are there. Only the splash and the message can do without them. */
  async show(screen: ScreenId): Promise<void> {
    if (screen === this.#wanted || this.#isOver) return;
    this.#wanted = screen;
    const layers = this.#screens[screen];
    try {
      await this.#display.prepare(layers);
    } catch (error) {
      if (screen === 'languageSwitcher') postpone('LANGUAGE_SELECTOR_FLOW_FAILURE');
      const reason = new Error(`ERROR during scene(s) ${screen} initialization ${(error as Error).stack}`, { cause: error });
      if (!['splashDefault', 'splash', 'loginError'].includes(screen)) return this.start.fail(reason);
      log.error(`Some pictures of ${screen} are missing. `, error);
    }
    if (screen !== this.#wanted || this.#isOver) return;
    this.#display.show(layers);
    this.current = screen;
  }

  /** Stays until the player begins anew. */
  fail(trouble: Trouble, reason: unknown): void {
    log.info(`Displaying ${trouble === 'genericError' ? 'GENERIC' : 'CONNECTION'} ERROR by the next reason: `, reason);
    if (!this.current || this.current.startsWith('splash')) this.#display.show([splashLayer]); // nothing is loading any more
    this.#isOver = true;
    this.current = trouble;
    this.#display.cover(this.#troubles[trouble]);
  }

  /** The login screen has a button for them, if there is a choice. */
  offerLanguages(current: string, supported: readonly string[]): void {
    this.#languages.supported = supported;
    this.#languages.offered = supported.map((code) => code.toLowerCase()).filter((code) => this.#hasButtonFor(code));
    if (supported.length > 1) this.#login.openLanguages = () => void this.#openLanguages();
    this.#showLanguage(current);
  }
  #hasButtonFor(code: string): boolean {
    const pictures = [`languages/${code}-chosen`, `languages/${code}`] as const;
    if (pictures.every((picture) => this.#display.has(picture))) return true;
    const ids = pictures.map((picture) => `"${assetIdOf(picture)}"`).join(' and ');
    log.warn(
      `[LanguageSwitcher] one or both assets ${ids} are absent in preloader assets manifest.\n"${code}" will not be present for choose.`,
    );
    return false;
  }

  async #openLanguages(): Promise<void> {
    await this.show('languageSwitcher');
    if (this.#hasSeenLanguages || this.current !== 'languageSwitcher') return;
    this.#hasSeenLanguages = true;
    postpone('LANGUAGE_SELECTOR_POPUP_IMPRESSION_SUCCESS', { source, availableLanguages: this.#languages.supported });
  }
  async #change(newLanguage: string): Promise<void> {
    postpone('LANGUAGE_SELECTOR_LANGUAGE_SELECTED', { source, currentLanguage: this.#languages.current, newLanguage });
    this.#display.cover([dimLayer, loadingLayer()]);
    try {
      await this.#display.prepare(this.#screens.languageSwitcher, this.#pictured(newLanguage));
      this.#showLanguage(newLanguage);
      this.start.keepLanguage(newLanguage);
      if (!this.#isOver) this.#display.cover([]);
    } catch (error) {
      this.start.fail(error);
    }
  }
  /** A language without pictures of its own keeps those that are shown. */
  #pictured(language: string): string {
    return this.#display.manifest[language] ? language : this.#display.language;
  }
  #showLanguage(language: string): void {
    if (!this.#display.manifest[language]) log.info(`Resources collection "${language}" wasn't registered in manifest.`);
    this.#display.language = this.#pictured(language);
    this.#languages.current = language;
    if (this.current) this.#fetchTroublePictures();
  }

  /** When the network has gone, it is too late to fetch the picture that says so. */
  #fetchTroublePictures(): void {
    for (const layers of Object.values(this.#troubles)) this.#display.prepare(layers).catch(() => {}); // the display has told
  }

  /** Where a test finds a button, in the pixels of the page. */
  placeOf(picture: Picture): Point | undefined {
    return this.#display.placeOf(picture);
  }

  draw(): void {
    this.#display.draw();
  }
  dispose(): void {
    this.#isOver = true;
    this.#display.dispose();
  }
}
