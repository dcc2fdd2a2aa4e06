import type { LoginKind } from '../../host/editions.ts';
import type { Item, Layer } from './display.ts';
import { full } from './splash.ts';

/** Where a button's upper edge lies, as a share of the screen's height. Google and Apple never meet on a device. */
const places = { facebook: 0.553125, google: 0.66875, apple: 0.66875, guest: 0.85 } satisfies Record<LoginKind, number>;

export interface LoginScreen {
  /** Asked for every frame: some logins turn out to be possible late. */
  isOffered(login: LoginKind): boolean;
  choose(login: LoginKind): void;
  /** Missing when there is but one language. */
  openLanguages: (() => void) | undefined;
}

export const loginLayer =
  (login: LoginScreen): Layer =>
  (screen) => {
    const height = screen.height > screen.width ? 68 : (screen.height * 74) / 640;
    const buttons = (Object.keys(places) as LoginKind[])
      .filter((kind) => login.isOffered(kind))
      .map((kind): Item => {
        const y = screen.height * places[kind] + height / 2;
        return { picture: kind, x: screen.width / 2, y, height, tap: () => login.choose(kind) };
      });
    const globe: Item = { picture: 'globe', x: screen.width - 70, y: 70, width: 80, height: 80, tap: login.openLanguages };
    return [full(screen, 'login'), ...buttons, ...(login.openLanguages ? [globe] : [])];
  };
