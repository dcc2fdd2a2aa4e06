import { AccountServer, accountTypes, type LoginAnswer } from '../../src/net/account.ts';
import { refusals } from '../../src/net/refusals.ts';
import { RegistrationServer, type Tokens } from '../../src/net/registration.ts';
import { must, reader, text } from '../../src/runtime/record.ts';
import type { Method } from '../../src/runtime/server.ts';
import type { Envelope } from '../../src/runtime/server/envelopes.ts';
import { type Network, userOf } from '../tokens.ts';
import { Denied, type Fields } from './request.ts';
import type { Account, People } from './people.ts';
import type { Store } from './store.ts';

/** An answer for somebody who is no player yet. */
export interface Door {
  (fields: Fields): object;
  readonly envelope?: Envelope | undefined;
}

const door = <A>({ base, path, args, envelope }: Method<A, any>, answer: (asked: A, fields: Fields) => object): [string, Door] => [
  `${base}/${path}`,
  Object.assign((fields: Fields) => answer(reader(args)(fields, path), fields), { envelope }),
];

const types: Readonly<Record<Network, number>> = {
  facebook: accountTypes.FACEBOOK,
  apple: accountTypes.APPLE_SIGN_IN,
  google: accountTypes.GOOGLE_PLAY_GAMES,
  hubsign: accountTypes.HUBSIGN,
};

/** Logins of all kinds, and the account service beside them. */
export function doorsTo(store: Store): Record<string, Door> {
  const { people } = store;
  const register = (network: Network, token: string | undefined) => {
    const account = accountOf(network, token);
    return tokensOf(people, account, people.issue('refresh', account));
  };
  return Object.fromEntries([
    door(RegistrationServer.facebook, (asked) => register('facebook', asked.facebookOpenIdToken || asked.facebookAccessToken)),
    door(RegistrationServer.appleToken, ({ identityToken }) => register('apple', identityToken)),
    door(RegistrationServer.appleCode, ({ authorizationCode }) => register('apple', authorizationCode)),
    door(RegistrationServer.google, ({ authCode }) => register('google', authCode)),
    door(RegistrationServer.hubsign, ({ accessToken }) => register('hubsign', accessToken)),
    door(RegistrationServer.refresh, ({ refreshToken }) =>
      tokensOf(people, people.holderOf('refresh', refreshToken) ?? doubt(), refreshToken),
    ),
    door(AccountServer.login, ({ cmd }, fields) => logins[cmd](store, fields)),
    door(AccountServer.merge, ({ session_id, target_account_type: type, target_id: id, account_type }, fields) => {
      const target = people.playerIn(session_id);
      if (target === undefined || target !== people.playerWith({ type, id })) throw new Denied(401, 'This is no session of that account.');
      const source = sourceOf(people, account_type, type, fields);
      // Two players who both have played stay two: nobody's coins are lost, and none come of nothing.
      if (source !== undefined && source !== target && !store.hasPlayed(target)) people.moveAccounts(target, source);
      return {};
    }),
  ]);
}

const doubt = (): never => {
  throw new Denied(200, 'Nobody vouches for this player.', refusals.doubted);
};
const accountOf = (network: Network, token: string | undefined): Account => ({
  type: types[network],
  id: userOf(network, token) ?? doubt(),
});

const tokensOf = (people: People, account: Account, refreshToken: string): Tokens => ({
  socialUserId: account.id,
  sessionToken: people.issue('session', account),
  refreshToken,
});

const field = (fields: Fields, name: string) => must(text)(fields[name], name);

const logins = {
  SA_LOGIN(store: Store, fields: Fields) {
    const player = store.people.guestOf(field(fields, 'footprint'));
    if (player === undefined) throw new Denied(200, 'No player is known by this footprint.', refusals.unknownAccount);
    return letIn(store, player);
  },
  SA_REGISTER(store: Store, fields: Fields) {
    const footprint = field(fields, 'footprint');
    if (store.people.guestOf(footprint) === undefined) store.register({ footprint });
    return {};
  },
  LOGIN_REGISTER: loginWithAccount,
  HUBSIGN_LOGIN_REGISTER: loginWithAccount,
};

function loginWithAccount(store: Store, fields: Fields): LoginAnswer {
  const token = field(fields, 'session_token');
  const account = store.people.holderOf('session', token) ?? doubt();
  const known = store.people.playerWith(account);
  const answer = { ...letIn(store, known ?? store.register({ account })), session_token: token };
  return known === undefined ? { ...answer, user_registration_state: 'NEW' } : answer;
}

const letIn = (store: Store, player: number): LoginAnswer => ({
  user_id: String(player),
  session_id: store.people.openSession(player),
  session_token: '',
  is_associated: store.people.accountsOf(player).length > 0,
  user_registration_state: store.hasPlayed(player) ? 'PLAYED' : 'UNPLAYED',
});

/** The player whom an account of the type `wanted` may take over. A device's guest who has an account is not the next user's. */
function sourceOf(people: People, type: number, wanted: number, fields: Fields): number | undefined {
  if (type === accountTypes.HUBSIGN) {
    const id = userOf('hubsign', field(fields, 'hubsign_access_token'));
    const player = id === undefined ? undefined : people.playerWith({ type, id });
    return player !== undefined && people.accountsOf(player).some((account) => account.type === wanted) ? undefined : player;
  }
  const guest = people.guestOf(field(fields, type === accountTypes.EMAIL ? 'footprint' : 'guid'));
  return guest !== undefined && people.accountsOf(guest).length > 0 ? undefined : guest;
}
