import { getIsMobile } from './variables.ts';

type Plugin = NonNullable<NonNullable<typeof globalThis.plugins>['facebook']>;
/** What a phone's plug-in and the network's script on a page can both do. */
export type FacebookSdk = Pick<Plugin, 'api' | 'login' | 'logout' | 'getLoginStatus' | 'showDialog'>;
export type GraphCall = FacebookSdk['api'];

declare global {
  /** The network's own script, on pages that have it. */
  var facebookSdk: FacebookSdk | undefined;
}

export const facebookSdk = (): FacebookSdk | undefined => (getIsMobile() && globalThis.plugins?.facebook) || globalThis.facebookSdk;
