import { randomUUID } from 'node:crypto';
import {
  AppleService,
  connectErrors,
  FacebookService,
  GoogleService,
  HubsignService,
  StandaloneService,
  UserService,
} from '../../src/net/login/account-service.ts';
import { accountTypes } from '../../src/net/login/authentication.ts';
import { refusals } from '../../src/net/login/refusals.ts';
import type { Tokens } from '../../src/net/login/settings.ts';
import type { Player } from '../../src/stand-in/player.ts';
import { type Network, userOf } from '../tokens.ts';
import { type Account, deviceAccount } from './people.ts';
import { type PublicRoute, publicRoute } from './public-route.ts';
import { Denied } from './request.ts';
import type { Store } from './store.ts';

const types: Readonly<Record<Network, number>> = {
  facebook: accountTypes.FACEBOOK,
  apple: accountTypes.APPLE_SIGN_IN,
  google: accountTypes.GOOGLE_PLAY_GAMES,
  hubsign: accountTypes.HUBSIGN,
};

export function doubt(): never {
  throw new Denied(400, 'Nobody vouches for this player.', refusals.doubted);
}
export const accountOf = (network: Network, token: string | null): Account => ({
  type: types[network],
  id: userOf(network, token ?? '') ?? doubt(),
});

/** Gives tokens for the word of a platform, and ties accounts to players. */
export function accountServiceOf(store: Store): [string, PublicRoute][] {
  const { people } = store;
  const tokensOf = (account: Account, refreshToken = people.issue('refresh', account)): Tokens => ({
    socialUserId: account.id,
    sessionToken: people.issue('session', account),
    refreshToken,
  });
  const registerGuest = ({ guid, installationToken }: { guid: string; installationToken?: string }) => ({
    ...tokensOf(deviceAccount(guid)),
    installationToken: installationToken || randomUUID(),
  });

  function connect(sessionToken: string, account: Account, isForced = false): Tokens {
    const player = people.playerWith(people.holderOf('session', sessionToken) ?? doubt()) ?? doubt();
    const owner = people.playerWith(account);
    if (owner === player) return tokensOf(account);
    if (owner !== undefined && store.hasPlayed(owner) && !isForced) {
      const { level, coins } = store.row(owner)!.saved.read('player') as Player;
      const conflict = { otherGame: { level, balance: coins }, tokens: tokensOf(account) };
      throw new Denied(400, 'This account has a game of its own.', connectErrors.ALREADY_CONNECTED_TO_DIFFERENT_ACCOUNT, conflict);
    }
    if (account.type !== accountTypes.STANDALONE && people.accountsOf(player).some(({ type }) => type === account.type))
      throw new Denied(400, 'This game has an account of that kind.', connectErrors.USER_REACHED_CONNECT_LIMIT);
    people.giveAccount(account, player);
    return tokensOf(account);
  }

  type FacebookProof = Readonly<Record<'facebookOpenIdToken' | 'facebookAccessToken', string | null>>;
  const facebookOf = (asked: FacebookProof) => accountOf('facebook', asked.facebookOpenIdToken || asked.facebookAccessToken);
  return [
    publicRoute(FacebookService.register, (asked) => tokensOf(facebookOf(asked))),
    publicRoute(FacebookService.registerOnWeb, (asked) => tokensOf(facebookOf(asked))),
    publicRoute(FacebookService.registerSigned, (asked) => tokensOf(accountOf('facebook', asked.facebookSignedRequest))),
    publicRoute(FacebookService.connect, (asked) => connect(asked.sessionToken, facebookOf(asked))),
    publicRoute(FacebookService.connectSigned, (asked) => connect(asked.sessionToken, accountOf('facebook', asked.facebookSignedRequest))),
    publicRoute(AppleService.registerByToken, (asked) => tokensOf(accountOf('apple', asked.identityToken))),
    publicRoute(AppleService.registerByCode, (asked) => tokensOf(accountOf('apple', asked.authorizationCode))),
    publicRoute(AppleService.connectByToken, (asked) => connect(asked.sessionToken, accountOf('apple', asked.identityToken))),
    publicRoute(AppleService.connectByCode, (asked) => connect(asked.sessionToken, accountOf('apple', asked.authorizationCode))),
    publicRoute(GoogleService.register, (asked) => tokensOf(accountOf('google', asked.authCode))),
    publicRoute(GoogleService.connect, (asked) => connect(asked.sessionToken, accountOf('google', asked.authCode))),
    publicRoute(HubsignService.register, (asked) => tokensOf(accountOf('hubsign', asked.accessToken))),
    publicRoute(HubsignService.connect, (asked, { bearer }) => connect(String(bearer), accountOf('hubsign', asked.hubsignAccessToken))),
    publicRoute(StandaloneService.registerPhone, registerGuest),
    publicRoute(StandaloneService.migratePhone, registerGuest),
    publicRoute(StandaloneService.registerDevice, registerGuest),
    publicRoute(StandaloneService.registerWebGuest, registerGuest),
    publicRoute(StandaloneService.connect, (asked) => connect(asked.sessionToken, deviceAccount(asked.guid))),
    publicRoute(StandaloneService.forceConnect, (asked) => connect(asked.sessionToken, deviceAccount(asked.guid), true)),
    publicRoute(UserService.refresh, ({ refreshToken }) => tokensOf(people.holderOf('refresh', refreshToken) ?? doubt(), refreshToken)),
  ];
}
