import { build } from '../../native/build.ts';
import { platformConfigPrefixes } from '../../native/editions.ts';
import { edition, env, isPhone } from '../../native/environment.ts';
import { BadAnswer, load, NoAnswer } from '../../native/http.ts';
import { errorTracker } from '../../native/monitoring.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { Edition } from '../../runtime/server/config-key.ts';
import { configFrom, type ConfigDocument } from '../../runtime/server/config.ts';
import { getKey } from './config-keys.ts';

const log = logger('DynamicConfig', Category.INIT);

let sections: ConfigDocument = {};
let meantFor: Edition = {};

/** The folder of all that the servers have: of the stage that a developer has chosen, or of production. */
export function stageRoot(): string {
  const label = localStorage.getItem('stage_label') ?? 'Production';
  if (label === 'Preprod') return env.linkCdnPreprod;
  return (label !== 'Production' && localStorage.getItem('stage')) || env.linkCdnProd;
}

/** A value of the remote configuration: `config('facebook:backup_mode')`. Nothing before it has been loaded. */
export function config(key: string): unknown {
  const [name, section = 'client'] = key.split(':').reverse();
  return getKey(sections[section], name!, meantFor);
}
export const configText = (key: string): string => String(config(key) ?? '');
export const configFlag = (key: string): boolean => configText(key).toLowerCase() === 'true';
export const configNumber = (key: string): number => Number(config(key)) || 0;
/** Where events go; nowhere if it is empty. Some servers still have the address under its old name. */
export const eventService = (): string =>
  configText('event_streaming:service_url') || configText('EVENT_STREAMING_SERVICE_URL') || (env.release ? build.eventStream : '');
/** All of them, as the game reads them. */
export const configuration = (): Readonly<Record<string, unknown>> => ({
  ...configFrom(sections, meantFor),
  'event_streaming:service_url': eventService(),
});

/**
 * The start ends when it can't be had. One that is empty stops only a desk: a phone goes on with what is usual, and its game
 * says that it finds no server.
 */
export async function loadConfiguration(): Promise<void> {
  const label = localStorage.getItem('stage_label') ?? 'Production';
  app_vars.branchHash = label === 'Production' || label === 'Preprod' ? null : env.branchHash;
  const branch = app_vars.branchHash ? `${env.clientVersion}.${app_vars.branchHash}/` : '';
  const address = (app_vars.config_url = `${stageRoot()}qp_fb_en_client/assets/${branch}dynamicConfig.json`);
  const answer = (await load(address, { retries: 3, isAnonymous: true }).catch((error: unknown) => {
    if (!(error instanceof BadAnswer)) throw error;
    if (!error.status) return null; // what is no JSON is as good as empty
    throw named(new NoAnswer(`Url:${address}    Status:${error.status}    Response:${error.response}`));
  })) as ConfigDocument | null;
  if (typeof answer !== 'object' || !answer || Object.keys(answer).length === 0) {
    const failure = named(new BadAnswer(`Empty response from Dynamic Config service. Url:${address}`));
    if (!isPhone) throw failure;
    log.error('Fail loading Dynamic Config');
    return errorTracker.captureException(failure);
  }

  sections = answer;
  if (edition.platform === 'ios') app_vars.ios_device_type = getIosDeviceType();
  if (edition.platform === 'windows') app_vars.download_webm = answer['video_player']?.['-W10-add-webm-load'];
  meantFor =
    edition.platform === 'windows'
      ? { tags: withPrefixes([...edition.tags, 'JS']) }
      : { tags: withPrefixes(tags()), version: env.marketVersion };
}
const named = (error: Error) => Object.assign(error, { name: 'DynamicConfigServiceError' });

const withPrefixes = (tags: readonly string[]) => [...new Set([...tags, ...platformConfigPrefixes[env.market]])];
const tags = () => [app_vars.ios_device_type ?? [], edition.tags, isPhone && !env.release ? 'DEV' : [], 'JS', 'EN'].flat();

/** Newer tablets call themselves computers. */
function getIosDeviceType(): 'IPAD' | 'IPHONE' {
  const { userAgent, platform, maxTouchPoints } = navigator;
  return /ipad/i.test(userAgent) || (maxTouchPoints > 1 && platform.includes('MacIntel')) ? 'IPAD' : 'IPHONE';
}
