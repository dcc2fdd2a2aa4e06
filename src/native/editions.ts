/** From where players have the game. All that differs from one edition to the other stands in this table. */
export const editions = {
  googleplay: edition('android', 6, ['Google'], { guest: 36, facebook: 7, google: 476 }, 'captcha', 'push', 'firebase', 'lobbyAtOnce'),
  galaxy: edition('android', 6, ['Galaxy'], { guest: 432, facebook: 431, google: 476 }, 'captcha', 'push', 'lobbyAtOnce'),
  amazon: edition('android', 7, ['Amazon'], { guest: 35, facebook: 6, google: 476 }, 'lobbyAtOnce'),
  pras: edition('android', 16, ['PRAS'], { guest: 153, facebook: 152, google: 476 }, 'push'),
  appstore: edition('ios', 2, ['IOS'], { guest: 29, facebook: 3, apple: 319 }, 'push', 'lobbyAtOnce'),
  microsoftstore: edition('windows', 6, ['Google'], { guest: 146, facebook: 147 }, 'captcha', 'push', 'lobbyAtOnce'),
  /** Pages: our own site, the same for guests, installed from it, and inside a social network. */
  site: edition('web', 0, [], { guest: 225, facebook: 26 }),
  guest: edition('web', 0, [], { guest: 477 }),
  pwa: edition('web', 0, [], { guest: 324, facebook: 323 }),
  canvas: edition('web', 0, [], { facebook: 4 }),
};
export type Market = keyof typeof editions;

/** The installed page counts as another client on an iPhone or iPad. */
const pwaOnApple = { guest: 309, facebook: 308 };
/** The edition of a page together with the login, as the server numbers them. */
export function pageClientOf(
  market: Market,
  isOnFacebook: boolean,
  page: Pick<Navigator, 'userAgent' | 'platform' | 'maxTouchPoints'>,
): number {
  const { clients } = editions[market];
  const { facebook, guest = facebook }: Edition['clients'] = market === 'pwa' && isAppleMobile(page) ? pwaOnApple : clients;
  return ((isOnFacebook && facebook) || guest)!;
}
/** Newer tablets call themselves computers. */
const isAppleMobile = ({ userAgent, platform, maxTouchPoints }: Pick<Navigator, 'userAgent' | 'platform' | 'maxTouchPoints'>): boolean =>
  /iphone|ipad|ipod/i.test(userAgent) || (maxTouchPoints > 1 && platform.includes('MacIntel'));

/** Further names by which values of the remote configuration are meant for an edition, the weightiest first. */
const ownSite = ['ZQWEBCOM', 'GB', 'EN', 'COM'];
export const platformConfigPrefixes: Readonly<Record<Market, readonly string[]>> = {
  googleplay: ['GB', 'FB'],
  galaxy: ['Galaxy'],
  amazon: ['GB', 'FB', 'Amazon'],
  pras: ['PRAS'],
  appstore: ['GB', 'FB'],
  microsoftstore: ['GB', 'EN', 'FB'],
  site: ownSite,
  guest: ['GUEST', ...ownSite],
  pwa: ['PWA', ...ownSite],
  canvas: ['ZQWEBFB', 'GB', 'EN', 'FB'],
};

export type Platform = 'android' | 'ios' | 'windows' | 'web';
export type LoginKind = 'guest' | 'facebook' | 'apple' | 'google';
type Ability =
  /** Some players must show that they are human before their first login. */
  | 'captcha'
  | 'push'
  | 'firebase'
  /** New players may come into the lobby without being asked how to log in. */
  | 'lobbyAtOnce';

export interface Edition {
  readonly platform: Platform;
  /** As the server numbers devices. */
  readonly device: number;
  /** Names by which values of the remote configuration are meant for this edition. */
  readonly tags: readonly string[];
  /** How the server numbers the edition together with the login. Other logins don't exist in it. */
  readonly clients: Readonly<Partial<Record<LoginKind, number>>>;
  can(what: Ability): boolean;
}

function edition(
  platform: Platform,
  device: number,
  tags: readonly string[],
  clients: Edition['clients'],
  ...abilities: readonly Ability[]
): Edition {
  return { platform, device, tags, clients, can: (what) => abilities.includes(what) };
}
