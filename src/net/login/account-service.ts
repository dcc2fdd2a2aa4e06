/** The account service: it asks the platforms whether the player is who they say, and knows which accounts belong together. */

import type { Host } from '../../runtime/host.ts';
import { provide } from '../../runtime/inject.ts';
import { anything, type Field, type Form, lenient, maybe, must, num, text } from '../../runtime/record.ts';
import { IRequestConveyor, post, server } from '../../runtime/server.ts';
import { Conveyor } from '../../runtime/server/conveyor.ts';
import { config, IDynamicConfig } from '../../runtime/settings.ts';
import { type Device, IDevice } from '../device.ts';
import type { SocialPlatform } from '../login-modes.ts';
import { platformInfoOf } from '../platforms.ts';
import { Tokens } from './settings.ts';

/** The service wants to see `null` for what a platform has not given. */
const token: Field<string | null> = (raw, at) => maybe(text)(raw, at) ?? null;

const Registered = { ...Tokens, installationToken: maybe(text) };
/** Nothing comes with the status 204, which says that the account was connected already. */
const Connected = lenient(Tokens);
const registration = <A extends Form>(path: string, args: A) => post(path, args, Registered);
const connection = <A extends Form>(path: string, args: A) => post(path, args, Connected);

const AppleProof = { identityToken: token, authorizationCode: token };
const AppleUser = { ...AppleProof, firstName: token, lastName: token };
const FacebookProof = { facebookAccessToken: token, facebookOpenIdToken: token };
const session = { sessionToken: must(text) };
const Installation = { installationToken: text, guid: must(text), udid: text, deviceIds: anything };

export const AppleService = server(
  'stage_data:applesignin_registration_service_path',
  {
    registerByToken: registration('registration/identitytoken', AppleUser),
    registerByCode: registration('registration/authorizationcode', AppleUser),
    connectByToken: connection('connect/identitytoken', { ...session, ...AppleProof }),
    connectByCode: connection('connect/authorizationcode', { ...session, ...AppleProof }),
  },
  'SIMPLE',
);
export const FacebookService = server(
  'stage_data:fb_registration_service_path',
  {
    register: registration('registration', FacebookProof),
    registerOnWeb: registration('registration/web/accesstoken', FacebookProof),
    registerSigned: registration('registration/web/signedrequest', { facebookSignedRequest: must(text), facebookAccessToken: token }),
    connect: connection('connect', { ...session, ...FacebookProof }),
    connectSigned: connection('connect/signedrequest', { ...session, facebookSignedRequest: must(text) }),
  },
  'SIMPLE',
);
export const GoogleService = server(
  'stage_data:gpg_registration_service_path',
  { register: registration('registration', { authCode: token }), connect: connection('connect', { ...session, authCode: token }) },
  'SIMPLE',
);
export const HubsignService = {
  ...server('stage_data:hubsign_registration_service_path', { register: registration('registration', { accessToken: token }) }, 'SIMPLE'),
  ...server(
    'stage_data:hubsign_registration_connect_service_path',
    { connect: connection('connect', { hubsignAccessToken: token }) },
    'SIMPLE',
  ),
};
export const StandaloneService = server(
  'stage_data:mobile_registration_service_path',
  {
    registerPhone: registration('registration', Installation),
    /** For a phone whose guest is older than the account service: its ids bring that game along. */
    migratePhone: registration('registration/migration', Installation),
    registerDevice: registration('registration/device', { clientTypeName: must(text), udid: text, guid: must(text) }),
    registerWebGuest: registration('registration/webguest', { installationToken: text, guid: must(text) }),
    connect: connection('connect', { ...session, guid: must(text) }),
    /** Although the device has a guest of its own, whose game is then out of reach. */
    forceConnect: connection('connect/force', { ...session, guid: must(text) }),
  },
  'SIMPLE',
);
export const UserService = server(
  'stage_data:user_service_path',
  { refresh: post('refresh', { refreshToken: must(text) }, Tokens) },
  'SIMPLE',
);

/** With the HTTP status 400. */
export const connectErrors = { USER_REACHED_CONNECT_LIMIT: 1001, ALREADY_CONNECTED_TO_DIFFERENT_ACCOUNT: 1002 } as const;
/** What may come with the second of them: the game that the account has, and the way into it. */
export const Conflict = { otherGame: lenient({ level: must(num), balance: num }), tokens: lenient(Tokens) };

export const timeZoneText = (offset: number): string => `UTC${Math.trunc(offset) >= 0 ? '+' : ''}${Math.trunc(offset)}`;

const clientInfoOf = (device: Device) => ({
  clientVersion: device.version,
  timeZone: timeZoneText(Number(device.facts['tz'] ?? 0)),
  platformType: platformInfoOf(device).userServicePlatformType,
  containerType: platformInfoOf(device).containerType,
  marketType: platformInfoOf(device).marketType,
  clientLanguage: 'en',
});

/** As which of its applications the service is to ask the platform. */
const Applications = config({ USER_SERVICE_APPLESIGNIN_APPLICATION_CONFIG: text, USER_SERVICE_FB_APPLICATION_CONFIG: text });

/** For calls that must not depend on the player's session, since they are about to get one. */
export async function withoutSession<R>(host: Host, work: (me: Host) => Promise<R>, headers: Device['headers'] = {}): Promise<R> {
  const conveyor = new Conveyor({ config: host.get(IDynamicConfig), headers: { ...host.get(IDevice).headers, ...headers } });
  const me = host.open('Unwired', [provide(IRequestConveyor, () => conveyor)]);
  try {
    return await work(me);
  } finally {
    me.end();
  }
}

export function atAccountService<R>(
  host: Host,
  platform: SocialPlatform,
  work: (me: Host) => Promise<R>,
  sessionToken?: string,
): Promise<R> {
  const { USER_SERVICE_APPLESIGNIN_APPLICATION_CONFIG: apple, USER_SERVICE_FB_APPLICATION_CONFIG: facebook } = host.get(Applications);
  const application = platform === 'APPLE_SIGN_IN' ? apple : platform === 'FACEBOOK' ? facebook : '';
  return withoutSession(host, work, {
    'X-Client-Info': JSON.stringify(clientInfoOf(host.get(IDevice))),
    ...(application && { 'X-Application-Configuration': application }),
    ...(sessionToken && { Authorization: `Bearer ${sessionToken}` }),
  });
}
