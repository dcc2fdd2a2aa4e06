import { type FacebookStatus, type Plugins, TrackingStatus } from '../../src/host/plugins.ts';

/**
 * The services of a phone, as far as a start needs them. The page's address says how they answer:
 * `phone.html?facebook=cancel&googlePlayGames=missing`. A player that is logged in stays so until the browser forgets him.
 */
export type Answer = 'success' | 'cancel' | 'error' | 'missing';

const user = { userID: '1234567890', name: 'Ann Harbour', accessToken: 'token', expiresIn: '5184000' };
const loggedIn = 'plugin:facebook';

export function pluginsFor(query: Readonly<Record<string, string>>, open: (address: string) => void): Partial<Plugins> {
  /** How a dialog with the player ends. */
  const answer = async <T>(plugin: keyof Plugins, value: T, cancelled: unknown): Promise<T> => {
    if (query[plugin] === 'cancel') throw cancelled;
    if (query[plugin] === 'error') throw new Error(`The plug-in ${plugin} has failed.`);
    return value;
  };
  const facebook = async (): Promise<FacebookStatus> => {
    const status = await answer('facebook', { status: 'connected', authResponse: user }, { errorCode: 4201 });
    localStorage.setItem(loggedIn, JSON.stringify(status));
    return status;
  };
  const done = async () => {};

  const all: Partial<Plugins> = {
    device: {
      platform: query['market'] === 'appstore' ? 'iOS' : 'Android',
      version: query['market'] === 'appstore' ? '17.2' : '14',
      model: 'Bay One',
      manufacturer: 'Harbour',
      uuid: '5f2b8c1d9e7a4036',
      serial: 'HB20260101',
      memory: query['market'] === 'appstore' ? 4096 * 2 ** 20 : 4096,
    },
    screen: { get: () => answer('screen', { densityBucket: 'xxhdpi' }, new Error('cancelled')) },
    connection: { type: 'wifi' },
    language: { preferred: async () => query['language'] ?? 'en-GB' },
    tracking: {
      getInfo: () => answer('tracking', { limitAdTracking: false, id: '00000000-0000-0000-0000-000000000001' }, new Error('cancelled')),
      mayAsk: async () => true,
      ask: done,
      getStatus: async () => (query['tracking'] === 'cancel' ? TrackingStatus.DENIED : TrackingStatus.AUTHORIZED),
    },
    secureStorage: {
      get: async (key) => localStorage.getItem(`secure:${key}`) ?? undefined,
      set: async (key, value) => localStorage.setItem(`secure:${key}`, value),
      remove: async (key) => localStorage.removeItem(`secure:${key}`),
    },
    facebook: {
      setApp: done,
      login: facebook,
      limitedLogin: facebook,
      getLoginStatus: async () => JSON.parse(localStorage.getItem(loggedIn) ?? '{"status":"unknown"}'),
      updateAccessToken: done,
      logout: async () => localStorage.removeItem(loggedIn),
    },
    apple: {
      signIn: () =>
        answer('apple', { userIdentifier: '001.ann', email: 'ann@glimmerbay.example', givenName: 'Ann' }, new Error('1001: cancelled')),
      validate: () => answer('apple', undefined, { code: -4 }),
      onRevoked() {},
    },
    googlePlayGames: {
      isAvailable: async () => true,
      isAuthenticated: async () => false,
      signIn: () => answer('googlePlayGames', true, new Error('cancelled')),
      requestServerSideAccess: async (scopes) => ({ authCode: '4/0AbUR2VMeHxhWXl', grantedScopes: scopes }),
      getCurrentPlayer: async () => ({ playerId: 'g1234', displayName: 'Ann' }),
    },
    app: { open, onOpened() {} },
    browser: { open },
    clipboard: { read: async () => '', write: done },
  };
  return Object.fromEntries(Object.entries(all).filter(([name]) => query[name] !== 'missing'));
}
