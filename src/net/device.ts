import { version } from '../../package.json';
import { newId } from '../runtime/base/bytes.ts';
import type { Provider } from '../runtime/inject.ts';
import type { Source } from '../runtime/signal.ts';
import { ClientType } from './client-types.ts';
import { type LoginMode, loginModes } from './login-modes.ts';

/** What the player's login has given them to show who they are. A guest has nothing of it. */
export interface Credentials {
  /** As the login's platform knows them. */
  readonly userId?: string | undefined;
  readonly name?: string | undefined;
  readonly firstName?: string | undefined;
  readonly lastName?: string | undefined;
  readonly pictureUrl?: string | undefined;
  readonly facebookAccessToken?: string | undefined;
  /** Instead, of a player who does not want to be followed. */
  readonly facebookOpenIdToken?: string | undefined;
  /** What Facebook hands to a game inside its own page. */
  readonly facebookSignedRequest?: string | undefined;
  /** Apple gives both; the server wants one of them. */
  readonly identityToken?: string | undefined;
  readonly usesAuthCode?: boolean | undefined;
  /** Of Apple or Google, good for one use. */
  readonly authCode?: string | undefined;
  /** Of our own accounts. */
  readonly hubsignAccessToken?: string | undefined;
  /** Of those who have played on our site before it had accounts. */
  readonly email?: string | undefined;
  readonly gbidToken?: string | undefined;
}

/** What a device tells of itself when its player logs in. */
export interface Device {
  readonly edition: 'web' | 'desktop' | 'mobile';
  /** What tells it from all others: a guest is known by it. */
  readonly footprint: string;
  /** Of the game, as players get it. */
  readonly version: string;
  /** How players log in on this edition of the game. */
  readonly loginMode: LoginMode;
  readonly credentials?: Credentials;
  /** The address by which the player has come. */
  readonly link?: string | undefined;
  /** The edition together with the login mode, as the server numbers them. */
  readonly clientType: number;
  readonly platform?: 'android' | 'ios' | 'windows' | 'web';
  /** What the system says of itself. */
  readonly system?: { readonly platform?: string; readonly version?: string; readonly associatedDomains?: readonly string[] };
  /** From where the player has the game. */
  readonly market?: string;
  /** What the system knows a phone by. */
  readonly ids?: Readonly<
    Partial<
      Record<'odid' | 'androidId' | 'serialNumber' | 'macAddress' | 'idForVendor' | 'idForAdvertiser' | 'hardwareId', string | undefined>
    >
  >;
  /** A phone's guest may be older than the account service, and is registered so that their game comes along. */
  readonly isMigrationRegistrationEnabled?: boolean;
  /** Language, system, where the player came from …, with the keys that the server expects. */
  readonly facts: Readonly<Record<string, string | number>>;
  /** By which the server's front door tells editions apart; they go with every request. */
  readonly headers: Readonly<Record<string, string>>;
  /** Begins anew, with the newest version of the game. */
  restart(): void;
  /** Phones keep the game, so that a restart alone brings no newer one. */
  readonly updates?: {
    readonly appVersion: string;
    /** The app itself is too old: only the store helps. */
    readonly forceUpdateRequired: boolean;
    /** The player has waited for this version in vain, and plays on without it. */
    readonly missedVersion: string | null;
    /** Fetches the version for the next start, if there is one. */
    loadClientBundle(): void;
    openStore(): void;
    /** Begins anew with this version. */
    install(version: string | undefined): void;
  };
}

/** Stays as long as the device keeps its data. */
export function ownFootprint(): string {
  const known = localStorage.getItem('footprint');
  if (known !== null) return known;
  const footprint = newId();
  localStorage.setItem('footprint', footprint);
  return footprint;
}

/** A guest in a browser. They are the same one as long as the browser keeps its data. */
const browser = (): Device => ({
  edition: 'web',
  version,
  // Every tile of the hall asks for the edition, and storage is slow.
  get footprint() {
    return ownFootprint();
  },
  loginMode: loginModes.WEB_GUEST,
  clientType: ClientType.WEB_GUEST,
  link: globalThis.location?.href,
  facts: { tz: -new Date().getTimezoneOffset() / 60, language: navigator.language, device: 'browser', os: navigator.platform },
  headers: {},
  restart: () => location.reload(),
});

/** The device that the game runs on. Hosts that are no browser provide their own. */
export const IDevice: Provider<Device> = { name: 'IDevice', make: browser };

/** The links by which the game is called while it runs. */
export const IDeepLinks: Provider<Source<string>> = {
  name: 'IDeepLinks',
  make: () => ({
    add(listener) {
      const hear = (event: Event) => listener(String((event as CustomEvent).detail));
      document.addEventListener('deeplinksUpdate', hear);
      return { dispose: () => document.removeEventListener('deeplinksUpdate', hear) };
    },
  }),
};
