import { configFrom, type ConfigDocument } from '../../runtime/server/config.ts';
import { edition, env } from '../environment.ts';
import { BadAnswer, load } from '../http.ts';

let values: Readonly<Record<string, unknown>> = {};

/** The folder of all that the servers have: of the stage that a developer has chosen, or of production. */
export const stageRoot = (): string => localStorage.getItem('stage') || env.root;

/** A value of the remote configuration: `config('facebook:backup_mode')`. Nothing before it has been loaded. */
export const config = (key: string): unknown => values[key];
export const configText = (key: string): string => String(config(key) ?? '');
export const configFlag = (key: string): boolean => configText(key).toLowerCase() === 'true';
export const configNumber = (key: string): number => Number(config(key)) || 0;
/** All of them, for the game. */
export const configuration = (): typeof values => values;

export async function loadConfiguration(): Promise<void> {
  const address = (app_vars.config_url = `${stageRoot()}qp_fb_en_client/assets/dynamicConfig.json`);
  const document = (await load(address, { retries: 3 })) as ConfigDocument | null;
  if (!document || Object.keys(document).length === 0) throw new BadAnswer(`Empty response from Dynamic Config service. Url:${address}`);
  const tags = [...edition.tags, ...(edition.platform === 'ios' ? [iosKind()] : []), ...(env.release ? [] : ['DEV']), 'JS', 'EN'];
  values = configFrom(document, { tags, version: env.marketVersion });
}

const iosKind = () => (/ipad/i.test(navigator.userAgent) ? 'IPAD' : 'IPHONE');
