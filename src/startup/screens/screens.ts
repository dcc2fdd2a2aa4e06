import { Category, logger } from '../../runtime/log.ts';
import { Display, type Layer } from './display.ts';
import { languagesLayer, type LanguageScreen } from './languages.ts';
import { loginLayer, type LoginScreen } from './login.ts';
import { dimLayer, loadingLayer, messageLayer, splashLayer } from './splash.ts';

const log = logger('Preloader', Category.INIT);

export type ScreenId = 'splash' | 'login' | 'languageSwitcher' | 'loginError';
export type Trouble = 'genericError' | 'connectionError';

/** The screens before the game. */
export class Screens {
  readonly #display: Display;
  readonly #screens: Readonly<Record<ScreenId, readonly Layer[]>>;
  readonly #loading = [dimLayer, loadingLayer()];
  readonly #troubles = {
    genericError: [messageLayer('genericError', 'button-retry', () => location.reload())],
    connectionError: [messageLayer('connectionError', 'button-retry', () => location.reload())],
  };
  readonly #languages: LanguageScreen;
  readonly #login: LoginScreen;
  /** What the player sees. */
  current: ScreenId | Trouble | undefined;
  #wanted: ScreenId | undefined;

  constructor(
    canvas: HTMLCanvasElement,
    folder: string,
    login: Omit<LoginScreen, 'openLanguages'>,
    private readonly languageChanged: (language: string) => void,
  ) {
    this.#display = new Display(canvas, folder);
    this.#login = { ...login, openLanguages: undefined };
    this.#languages = {
      current: 'en',
      supported: [],
      apply: (language) => void this.#change(language),
      close: () => this.show('login'),
    };
    const choice = loginLayer(this.#login);
    this.#screens = {
      splash: [splashLayer, loadingLayer()],
      login: [choice],
      languageSwitcher: [choice, languagesLayer(this.#languages)],
      loginError: [splashLayer, messageLayer('loginError', 'button-ok', () => this.show('login'))],
    };
  }

  /** The first picture. */
  async open(ownSplash?: string): Promise<void> {
    await this.show('splash');
    this.#expectTrouble();
    if (ownSplash)
      this.#display
        .replace(['splash', 'splash-upright'], ownSplash)
        .catch((error: unknown) => log.warn('The splash of the last time has gone', error));
  }

  /** The screen that was asked for last comes as soon as its pictures are there. */
  async show(screen: ScreenId): Promise<void> {
    if (screen === this.#wanted || this.#hasFailed) return;
    this.#wanted = screen;
    const layers = this.#screens[screen];
    try {
      await this.#display.prepare(layers);
      if (screen !== this.#wanted || this.#hasFailed) return;
      this.#display.show(layers);
      this.current = screen;
    } catch (error) {
      this.fail('genericError', error);
    }
  }

  /** Stays until the player begins anew. */
  fail(trouble: Trouble, reason: unknown): void {
    log.error(`The player sees: ${trouble}`, reason);
    this.current = trouble;
    this.#display.cover(this.#troubles[trouble]);
  }

  /** The login screen has a button for them, if there is a choice. */
  offerLanguages(current: string, supported: readonly string[]): void {
    this.#languages.supported = supported;
    if (supported.length > 1) this.#login.openLanguages = () => void this.show('languageSwitcher');
    this.#speak(current);
  }
  async #change(language: string): Promise<void> {
    this.#display.cover(this.#loading);
    try {
      await this.#display.prepare(this.#screens.languageSwitcher, language);
      this.#speak(language);
      this.languageChanged(language);
      if (!this.#hasFailed) this.#display.cover([]);
    } catch (error) {
      this.fail('genericError', error);
    }
  }
  #speak(language: string): void {
    this.#display.language = this.#languages.current = language;
    this.#expectTrouble();
  }

  /** When the network has gone, it is too late to fetch the picture that says so. */
  #expectTrouble(): void {
    for (const layers of Object.values(this.#troubles))
      this.#display.prepare(layers).catch((error: unknown) => log.error('A message has no picture', error));
  }
  get #hasFailed(): boolean {
    return this.current !== undefined && this.current in this.#troubles;
  }

  draw(): void {
    this.#display.draw();
  }
  dispose(): void {
    this.#display.dispose();
  }
}
