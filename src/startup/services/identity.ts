import { edition } from '../../host/environment.ts';
import { plugin, TrackingStatus } from '../../host/plugins.ts';
import { newId } from '../../runtime/base/bytes.ts';
import { Category, logger } from '../../runtime/log.ts';
import { deviceInfo } from './device.ts';
import { settings } from './settings-files.ts';
import { secureStorage } from './secure-storage.ts';

const log = logger('Identity', Category.INIT);

/**
 * The device's own id, by which the server knows a guest and all that is his. It lies in several places, and any of them
 * is enough: whoever has lost all but one is still the same player.
 */
export async function findGuid(): Promise<string> {
  const guid =
    (edition.platform === 'windows' && deviceInfo.uuid) || // stays when Windows itself is set up anew
    (await secureStorage.get('Guid')) ||
    (await secureStorage.get('')) ||
    localStorage.getItem('guid') ||
    settings.get('Guid') ||
    localStorage.getItem('footprint') ||
    newId().toLowerCase();
  app_vars.guid = guid;
  localStorage.setItem('guid', guid);
  settings.set('Guid', guid);
  await secureStorage.set('Guid', guid);
  return guid;
}

/** Numbers that many devices share. */
const worthless = new Set(['0123456789abcdef', '9774d56d682e549c']);
const shortest = 10;

/** Ids that Android's shops know a device by. Once made, they stay. */
function prepareAndroidIds(guid: string): void {
  const { serial, androidId, advertising_id: advertisingId } = deviceInfo;
  const isUsable = (id: string) => id.length >= shortest && !worthless.has(id.toLowerCase());
  const made = isUsable(serial) ? `1${scramble(serial)}` : isUsable(androidId) ? `2${scramble(androidId)}` : `3${scramble(guid)}`;
  const udid = localStorage.getItem('udid') || made;
  localStorage.setItem('udid', udid);
  Object.assign(app_vars, { udid, serial_number: serial, android_id: androidId, ouid: '', id_for_advertiser: advertisingId });
}

/** Never to be changed: the server knows devices by what comes out. */
const digits = 'A3F07C5E19D2B864';

/** Hides what the id was, and always in the same way. */
const scramble = (id: string): string =>
  id.toUpperCase().replace(/[\dA-F]/g, (digit, at: number) => digits[(Number.parseInt(digit, 16) + at) % 16]!);

/** The system's question whether the player may be followed. He answers it once. */
export async function askForTracking(): Promise<void> {
  const tracking = plugin('tracking');
  let answer = 0;
  if (await tracking?.mayAsk()) {
    await tracking!.ask();
    const bits: Partial<Record<TrackingStatus, number>> = { [TrackingStatus.AUTHORIZED]: 2, [TrackingStatus.DENIED]: 4 };
    answer = 1 | (bits[await tracking!.getStatus()] ?? 8);
  }
  app_vars.idfa_system_popup_value = answer;
  log.info(`Tracking: ${answer}`);
}

export const prepareIds = async (): Promise<void> => {
  const guid = await findGuid();
  if (edition.platform === 'android') prepareAndroidIds(guid);
};
