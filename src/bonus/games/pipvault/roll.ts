import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { getPaymentPageByType, type PageOption } from '../../../store/pages/api.ts';
import { getSettings, processBonusUnSafe } from '../../../store/time-bonuses/api.ts';

const log = logger('Pipvault', Category.FEATURE);

export type PipvaultType = 'PIPVAULT' | 'PIPVAULT_DELUXE';
export type PipvaultSettings = NonNullable<Awaited<ReturnType<typeof getSettings<PipvaultType>>>>;
export type PipvaultRoll = NonNullable<Awaited<ReturnType<typeof processBonusUnSafe<PipvaultType>>>>;

export async function getPipvaultSettings(host: Host, type: PipvaultType): Promise<PipvaultSettings | undefined> {
  const settings = await getSettings(host, type, -1);
  if (!settings) log.error(`Failed to get Pipvault bonus settings - settings are empty for type: ${type}`);
  return settings;
}

/** The server rolls, and holds the win until it is collected. Asked again, it tells the same roll. */
export async function processPipvaultRoll(host: Host, type: PipvaultType): Promise<PipvaultRoll> {
  const roll = await processBonusUnSafe(host, type);
  if (!roll) throw new Error(`The roll of ${type} is empty`);
  return roll;
}

export async function getPipvaultDeluxeOption(host: Host): Promise<PageOption | undefined> {
  log.info('Fetching payment page for Pipvault Deluxe');
  const page = await getPaymentPageByType(host, 'PIPVAULT_DELUXE', true);
  if (!page) return void log.error('Payment page is empty for Pipvault Deluxe');
  log.info(`Payment page loaded, option benefits count=${page.firstOption.benefits.length}`);
  return page.firstOption;
}
