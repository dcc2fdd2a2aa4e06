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

/** What the first script knows of the app that it came with. It is read when this file runs, so that script never imports it. */
export const env: Environment = { ...unknown, ...(JSON.parse(globalThis.app_vars?.earlyPreloaderEnv ?? '{}') as Partial<Environment>) };
export const edition: Edition = editions[env.market];

export const isPhone = edition.platform === 'android' || edition.platform === 'ios';
