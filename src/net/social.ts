import type { Host } from '../runtime/host.ts';
import { type Gives, iface } from '../runtime/inject.ts';
import { Category, logger } from '../runtime/log.ts';
import { int, or, text } from '../runtime/record.ts';
import { config } from '../runtime/settings.ts';
import { IGameSession } from './session.ts';

const log = logger('MobileLoginController', Category.SOCIAL);

const FacebookConfig = config({
  'stage_data:facebook_app_id': text,
  'stage_data:facebook_namespace': text,
  'facebook:api_version': text,
  'facebook:FriendsLimit': or(int, 1000),
  'facebook:login_behavior': or(int, 1),
});

export const facebookSettings = {
  name: 'FacebookSettings',
  make(scope) {
    const set = scope.get(FacebookConfig);
    return {
      appId: set['stage_data:facebook_app_id'],
      namespace: set['stage_data:facebook_namespace'],
      apiVersion: set['facebook:api_version'],
      timeoutMs: 15_000,
      friendsLimit: set['facebook:FriendsLimit'],
      loginBehavior: set['facebook:login_behavior'],
    };
  },
} satisfies Gives<object>;

/** Whoever keeps friends and their pictures from one session to the next learns here whose they are to be. */
export interface ISocialNetworkCacheInitializer {
  initialize(profile: IGameSession['profile']): Promise<void>;
}
export const ISocialNetworkCacheInitializer = iface<ISocialNetworkCacheInitializer>('ISocialNetworkCacheInitializer');

/** Only a player with a profile waits for it. */
export async function initializeSocialCache(session: Host): Promise<void> {
  const { profile } = session.get(IGameSession);
  const done = session.scope
    .find(ISocialNetworkCacheInitializer)
    ?.initialize(profile)
    .catch((error: unknown) => session.report(error));
  if (!profile) return;
  log.trace('Facebook has no permissions, so we do not store info about last login with permissions.');
  await done;
}
