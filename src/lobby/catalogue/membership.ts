import { IDevice } from '../../net/device.ts';
import { IGameSession } from '../../net/session.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Observable } from '../../runtime/observable.ts';

/** Set by the club and the loyalty tiers: `now.value = { ...now.value, inClub: true }`. */
export const membership = perSession(() => new Observable({ inClub: false, isVip: false }));

/** In the app of a phone or tablet. Without a login, as in a test, there is no device to ask. */
export const isOnPhone = (host: Host): boolean => host.scope.find(IGameSession) !== undefined && host.get(IDevice).edition === 'mobile';

/** In that app, or installed from the web: such a player has no mouse and no browser around the game. */
export const isInstalled = (host: Host): boolean => isOnPhone(host) || host.scope.find(IGameSession)?.isPwaClient === true;
