import { md5 } from 'js-md5';
import { clock } from '../../runtime/clock.ts';
import { Category, logger } from '../../runtime/log.ts';

const log = logger('FacebookAuth', Category.SOCIAL);

/** The network's word on who the player is, and what the game may know. */
export interface AuthResponse {
  readonly userID?: string;
  readonly accessToken?: string;
  /** Instead, of a player who does not want to be followed. */
  readonly authToken?: string;
  /** Seconds, or the date of the end. */
  readonly expiresIn?: number | string;
  /** In seconds since 1970. The player must then allow anew what the game knows of them. */
  readonly data_access_expiration_time?: number;
}

/** The last answer that the network has given, whoever has asked. */
export const facebookAuth: { auth?: AuthResponse; /** In seconds since 1970. */ expirationStamp?: number; hashKey?: string } = {};

export const nowInSeconds = (): number => Math.floor(clock.now() / 1000);

export function setAuthResponse(response: AuthResponse | null | undefined): void {
  log.info(`SetAuthResponse: ${JSON.stringify(response, (key, value: unknown) => (/token|signed/i.test(key) ? undefined : value))}`);
  if (!response || (response.expiresIn === undefined && !response.authToken)) return;
  const expiresIn = secondsIn(response.expiresIn);
  facebookAuth.auth = { ...response, ...(expiresIn !== undefined && { expiresIn }) };
  if (expiresIn !== undefined) facebookAuth.expirationStamp = nowInSeconds() + expiresIn;
  if (response.userID) facebookAuth.hashKey = md5(response.userID);
}

export const getAuthResponse = (): AuthResponse | null => facebookAuth.auth ?? null;

/** A phone's plug-in gives a text: a number, or a date. */
function secondsIn(expiresIn: AuthResponse['expiresIn']): number | undefined {
  if (typeof expiresIn !== 'string') return expiresIn;
  const [number, ...more] = expiresIn.match(/\d+(?:\.+\d+)*/g) ?? [];
  const seconds = number && more.length === 0 ? Number.parseInt(number, 10) : Math.trunc((Date.parse(expiresIn) - clock.now()) / 1000);
  return Number.isNaN(seconds) ? undefined : seconds;
}
