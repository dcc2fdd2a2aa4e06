import { buildUrl } from '../shared/address.ts';
import { getSessionToken } from '../shared/session-token.ts';
import { SupportPortalError } from './errors.ts';
import type { SupportPortalOpenOptions, SupportPortalSdkOptions } from './options.ts';

export const DEFAULT_PARAMS_TRANSPORT = 'postMessage';

const RANDOM_SEED = 'rnd';
const SESSION_TOKEN = 'sessionToken';
const API_HOST = 'apiHost';
const LANGUAGE = 'lang';
const PARAMS_TRANSPORT = 'paramsTransport';
const POPUP_ID = 'popupId';

type Parameters = readonly (readonly [key: string, value: unknown])[];

const ifGiven = (key: string, value: string | null | undefined): Parameters => (value ? [[key, value]] : []);
/** Never the same, so that no cache answers for the portal. */
const randomSeed = () => [Math.random(), Math.random()].map((fraction) => fraction.toString(36).slice(2, 15)).join('');

/** Where the widget is, and which of its parameters go which way. */
export function uriResolver(options: SupportPortalSdkOptions) {
  const transport = options.paramsTransport ?? DEFAULT_PARAMS_TRANSPORT;
  const own = (): Parameters => [
    [SESSION_TOKEN, getSessionToken(options.sessionToken)],
    [API_HOST, options.apiGatewayUrl],
    ...ifGiven(LANGUAGE, options.language),
    [PARAMS_TRANSPORT, transport],
    ...(options.customParameters ?? []),
  ];
  return {
    shouldSendParamsViaPostMessage: transport === 'postMessage',

    getUrl({ popupId, extraQueryParams }: SupportPortalOpenOptions): string {
      if (!options.portalUrl) throw new SupportPortalError('The portal has no address: the option "portalUrl" is missing.');
      const sent: Parameters = transport === 'url' ? own() : [[PARAMS_TRANSPORT, transport]];
      const all: Parameters = [[RANDOM_SEED, randomSeed()], ...sent, ...ifGiven(POPUP_ID, popupId), ...(extraQueryParams ?? [])];
      return buildUrl(options.portalUrl, new Map(all));
    },

    /** What the widget gets by message: of two values for a key the later one counts. */
    getSetParamsPayload({ extraQueryParams, supportSessionId, target }: SupportPortalOpenOptions): Readonly<Record<string, unknown>> {
      return Object.fromEntries([...own(), ...(extraQueryParams ?? []), ['supportSessionId', supportSessionId], ['target', target]]);
    },
  };
}
