/*
 * Serves login and merge, and puts the account service's routes in the same table. A login goes by
 * its cmd to a handler in logins; those that let somebody in find or register a player and finish
 * in letIn, which opens the session. Merge needs such a session first: it must belong to the
 * account named, then sourceOf looks for a second player, and accounts move if the first has not
 * played. What lasts is kept in the store.
 */
import { AccountServer, accountTypes } from '../../src/net/login/authentication.ts';
import { refusals } from '../../src/net/login/refusals.ts';
import { must, text } from '../../src/runtime/record.ts';
import { userOf } from '../tokens.ts';
import { accountOf, accountServiceOf, doubt } from './account-service.ts';
import type { Account, People } from './people.ts';
import { type PublicRoute, publicRoute } from './public-route.ts';
import { Denied, type Fields } from './request.ts';
import type { Store } from './store.ts';

/** Logins of all kinds, and the account service beside them. */
export function loginRoutes(store: Store): Record<string, PublicRoute> {
  const { people } = store;
  return Object.fromEntries([
    ...accountServiceOf(store),
    publicRoute(AccountServer.login, ({ cmd }, fields) => logins[cmd](store, fields)),
    publicRoute(AccountServer.merge, ({ session_id, target_account_type: type, target_id: id, account_type }, fields) => {
      const target = people.playerIn(session_id);
      // Both tests are needed: with an unknown session and an unknown account both sides are
      // undefined, and the comparison alone would let them pass.
      if (target === undefined || target !== people.playerWith({ type, id })) throw new Denied(401, 'This is no session of that account.');
      const source = sourceOf(people, account_type, type, fields);
      // Two players who both have played stay two: nobody's coins are lost, and none come of nothing.
      if (source !== undefined && source !== target && !store.hasPlayed(target)) people.moveAccounts(target, source);
      return {};
    }),
  ]);
}

const field = (fields: Fields, name: string) => must(text)(fields[name], name);

const logins = {
  SA_LOGIN(store: Store, fields: Fields) {
    const player = store.people.guestOf(field(fields, 'footprint'));
    if (player === undefined) throw new Denied(200, 'No player is known by this footprint.', refusals.unknownAccount);
    return letIn(store, player, fields);
  },
  SA_REGISTER(store: Store, fields: Fields) {
    const footprint = field(fields, 'footprint');
    // A footprint that is already known registers nobody anew, so the call may be repeated. It
    // opens no session; that takes SA_LOGIN.
    if (store.people.guestOf(footprint) === undefined) store.register({ footprint });
    return {};
  },
  /** The token is Facebook's own, or one of the account service. */
  LOGIN_REGISTER(store: Store, fields: Fields) {
    const token = text(fields['access_token'], 'access_token');
    // Tokens that loginWithAccount has issued are looked up first; what is not among them is tried
    // as Facebook's.
    const account = store.people.holderOf('session', token) ?? accountOf('facebook', token);
    if (account.type === accountTypes.STANDALONE || account.id !== field(fields, 'user_sn_id')) doubt();
    return loginWithAccount(store, account, fields);
  },
  HUBSIGN_LOGIN_REGISTER: (store: Store, fields: Fields) =>
    loginWithAccount(store, accountOf('hubsign', text(fields['hubsign_access_token'], 'hubsign_access_token')), fields),
};

function loginWithAccount(store: Store, account: Account, fields: Fields): object {
  const known = store.people.playerWith(account);
  const answer = { ...letIn(store, known ?? store.register({ account }), fields), session_token: store.people.issue('session', account) };
  // NEW must follow the spread, for it replaces the PLAYED or UNPLAYED that letIn has put there.
  return known === undefined ? { ...answer, user_registration_state: 'NEW' } : answer;
}

/**
 * The language is cut to two small letters: "PT-br" becomes "pt", and a missing one becomes "en".
 */
const letIn = (store: Store, player: number, { language }: Fields) => ({
  user_id: String(player),
  session_id: store.people.openSession(
    player,
    String(language ?? 'en')
      .slice(0, 2)
      .toLowerCase(),
  ),
  pxs_state: true,
  is_associated: store.people.accountsOf(player).length > 0,
  user_registration_state: store.hasPlayed(player) ? 'PLAYED' : 'UNPLAYED',
});

/** The player whom an account of the type `wanted` may take over. A device's guest who has an account is not the next user's. */
function sourceOf(people: People, type: number, wanted: number, fields: Fields): number | undefined {
  if (type === accountTypes.HUBSIGN) {
    const id = userOf('hubsign', field(fields, 'hubsign_access_token'));
    const player = id === undefined ? undefined : people.playerWith({ type, id });
    // Whoever already holds an account of the wanted type is no source, or the merge would bring
    // them a second one.
    return player !== undefined && people.accountsOf(player).some((account) => account.type === wanted) ? undefined : player;
  }
  const guest = people.guestOf(field(fields, type === accountTypes.EMAIL ? 'footprint' : 'guid'));
  // Finding no source is no error: merge then moves nothing and still answers with an empty
  // object.
  return guest !== undefined && people.accountsOf(guest).length > 0 ? undefined : guest;
}
