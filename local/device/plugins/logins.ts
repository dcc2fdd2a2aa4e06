import type { FacebookStatus, Plugins } from '../../../src/native/plugins.ts';
import { residentsFor } from '../../../src/stand-in/residents.ts';
import { tokenOf } from '../../tokens.ts';
import { memory, type World } from './world.ts';

const ann = { userID: '1234567890', name: 'Ann Harbour', first_name: 'Ann', last_name: 'Harbour' };

/** Tests have no page. */
const site = (globalThis.location as Location | undefined)?.origin ?? '';
const pictureOf = (path: string) => ({ picture: { data: { url: site + path } } });
/** They all play, too. */
const friends = residentsFor(14, 'friends on the network', ann.userID).map(({ id, name, avatar }) => ({
  id: String(id),
  name,
  first_name: name.split(' ')[0],
  ...pictureOf(avatar),
}));
/** What the network's servers know of Ann. */
const graph: Readonly<Record<string, object>> = {
  me: {
    id: ann.userID,
    ...ann,
    email: 'ann@glimmerbay.example',
    gender: 1,
    location: { city: 'Harbour', country: 'Glimmerbay' },
    likes: { data: [{ name: 'Lighthouses' }] },
    ...pictureOf('/server/avatars/7.png'),
  },
  'me/friends': { data: friends, summary: { total_count: 212 } },
  'me/permissions': { data: ['public_profile', 'email', 'user_friends'].map((permission) => ({ permission, status: 'granted' })) },
};

/** The networks in which Ann has an account. */
export function logins({ query, answer, note }: World) {
  const session = memory<FacebookStatus['authResponse']>('facebook');
  const status = (authResponse = session.get()): FacebookStatus =>
    authResponse ? { status: 'connected', authResponse } : { status: 'unknown' };
  const enter = (tokens: object) => async () => {
    session.set(await answer('facebook', { ...ann, ...tokens }, { errorCode: 4201 }));
    return status();
  };

  const hasToldName = memory<boolean>('apple');
  const isInGames = memory<boolean>('googlePlayGames');
  return {
    facebook: {
      setApp: async (id) => note('facebook application', id),
      login: enter({ accessToken: tokenOf('facebook', ann.userID), expiresIn: '3600' }),
      limitedLogin: enter({ authToken: tokenOf('facebook', ann.userID) }),
      getLoginStatus: () => answer('facebook', status()),
      updateAccessToken: async (accessToken, expiresIn) => session.set({ ...ann, accessToken, expiresIn }),
      logout: async () => session.set(await answer('facebook', undefined)),
      async api(path) {
        if (!Object.hasOwn(graph, path)) throw new Error(`The network knows nothing of ${path}.`);
        return answer('facebook', graph[path]);
      },
      async showDialog({ to }) {
        const chosen = typeof to === 'string' ? to.split(',') : [friends[0]!.id];
        note('facebook request', await answer('facebook', chosen, { errorCode: 4201 }));
        return { to: chosen };
      },
    },
    apple: {
      async signIn() {
        const proof = { userIdentifier: '001.ann', identityToken: tokenOf('apple', '001.ann'), authCode: tokenOf('apple', '001.ann') };
        await answer('apple', proof, { code: 1001, description: 'The operation could not be completed (error 1001).' });
        if (hasToldName.get()) return proof;
        hasToldName.set(true);
        return { ...proof, email: 'ann@glimmerbay.example', givenName: ann.first_name, familyName: ann.last_name };
      },
      /** To turn back here means: she has revoked the login in her phone's settings. */
      validate: () => answer('apple', undefined, { code: -4 }),
      onRevoked() {},
    },
    googlePlayGames: {
      isAvailable: async () => true,
      isAuthenticated: () => answer('googlePlayGames', isInGames.get() ?? false),
      async signIn() {
        isInGames.set(query['googlePlayGames'] !== 'cancel');
        return isInGames.get()!;
      },
      requestServerSideAccess: async ({ scopes }) => ({ authCode: tokenOf('google', 'g1234'), grantedScopes: scopes }),
      getCurrentPlayer: () => answer('googlePlayGames', { playerId: 'g1234', displayName: ann.first_name }),
    },
  } satisfies Partial<Plugins>;
}
