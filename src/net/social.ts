import { type Host, perSession } from '../runtime/host.ts';
import { Category, logger } from '../runtime/log.ts';
import { Observable } from '../runtime/observable.ts';
import { IDevice } from './device.ts';
import { emptySocialUser, type SocialUser } from './facebook/social-user.ts';
import { IGameSession } from './session.ts';

const log = logger('MobileLoginController', Category.SOCIAL);

/** Who the player is among their friends. Players without a social network are the empty user. */
export const socialUserCache = perSession(() => new Observable<SocialUser>(emptySocialUser()));

/** The login has told this much; the friends' module asks the network for the rest. */
export function initializeSocialCache(session: Host): void {
  const { profile } = session.get(IGameSession);
  if (!profile) return;
  log.trace('Facebook has no permissions, so we do not store info about last login with permissions.');
  const { firstName = profile.name, lastName = '', pictureUrl: avatarUrl = '', ...more } = session.get(IDevice).credentials ?? {};
  const accessToken = more.facebookAccessToken;
  session.get(socialUserCache).value = { ...emptySocialUser(), ...profile, firstName, lastName, avatarUrl, accessToken };
}
