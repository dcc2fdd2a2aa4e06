/** Whether advertisers may follow the player. On iOS the system asks them, once. */

import { ask, plugin, TrackingStatus, tryToAsk } from '../../native/plugins.ts';
import { readAdvertisingId } from './device.ts';

const bits = { shown: 1, accepted: 2, declined: 4, restricted: 8 };
const answers: Partial<Record<TrackingStatus, number>> = {
  [TrackingStatus.AUTHORIZED]: bits.accepted,
  [TrackingStatus.DENIED]: bits.declined,
};

export async function askForTracking(): Promise<void> {
  Object.assign(app_vars, { idfaRequestEnabledByPercentage: true, idfaRequestEnabledByPercentageBeforeLogin: true });
  app_vars.idfa_system_popup_value = 0;
  if (!(await ask('tracking', async (plug) => (await plug.mayAsk()) && plug.hasQuestion()))) return;
  await plugin('tracking')!.ask();
  app_vars.idfa_system_popup_value = bits.shown | (answers[await getIdfaInfo()] ?? bits.restricted);
}

/** What the player has answered. With a yes, the game has their advertising id afterwards. */
export async function getIdfaInfo(): Promise<TrackingStatus> {
  await readAdvertisingId();
  return (await tryToAsk('tracking', (plug) => plug.getStatus())) ?? TrackingStatus.NOT_DETERMINED;
}

export const getIdfaRequestEnabled = async (): Promise<boolean> => (await tryToAsk('tracking', (plug) => plug.mayAsk())) ?? false;
