import { type Edition, editions } from './editions.ts';
import type { Environment } from './records.ts';

const unknown: Environment = {
  market: 'googleplay',
  marketId: 0,
  marketVersion: '',
  marketUrl: '',
  clientVersion: '',
  language: 'en',
  languagesConfig: 'languages.json',
  branchHash: '',
  release: false,
  linkCdnProd: '',
  linkCdnPreprod: '',
};

const given = JSON.parse(globalThis.app_vars?.earlyPreloaderEnv || '{}') as Partial<Environment>;
/** An app may be from a store that is newer than this version of the game. Then it plays as the usual one of its system. */
const usual = ({ ios: 'appstore', windows: 'microsoftstore' } as const)[given.platform ?? ''] ?? 'googleplay';
const market = given.market && Object.hasOwn(editions, given.market) ? given.market : usual;

/** What the first script knows of the app that it came with. It is read when this file runs, so that script never imports it. */
export const env: Environment = { ...unknown, ...given, market };
export const edition: Edition = editions[env.market];

export const isPhone = edition.platform === 'android' || edition.platform === 'ios';
