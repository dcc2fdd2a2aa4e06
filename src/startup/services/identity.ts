import { edition } from '../../native/environment.ts';
import { Category, logger } from '../../runtime/log.ts';
import { postpone } from './analytics.ts';
import { deviceInfo, isNewUser, shortestId } from './device.ts';
import { secureStorage } from './secure-storage.ts';
import { settings } from './settings-files.ts';
import { newGuid, storedOnce } from './stored.ts';

const log = logger('Identity', Category.INIT);

/**
 * The device's own id, by which the server knows a guest and all that is theirs. It lies in several places, and any of them
 * is enough: whoever has lost all but one is still the same player.
 */
export async function findGuid(): Promise<string> {
  const guid =
    (!isNewUser() && (await lastingGuid())) ||
    localStorage.getItem('guid') ||
    settings.get('Guid') ||
    localStorage.getItem('footprint') ||
    newGuid();
  noteMismatch(guid, settings.get('Guid'));
  app_vars.guid = guid;
  localStorage.setItem('guid', guid);
  settings.set('Guid', guid);
  // A storage that could not be read just now may still hold the player's old id.
  await (isNewUser() ? secureStorage.set('Guid', guid) : secureStorage.setIfEmpty('Guid', guid));
  return guid;
}

/** The player may have been another one until now. An id is a guest's password, so only its beginning is told. */
function noteMismatch(guid: string, local: string): void {
  if (!local || local === guid) return;
  const [secured_guid, local_guid] = [guid.slice(0, 8), local.slice(0, 8)];
  log.error(`GUID violation: securedGuid=${secured_guid}, localGuid=${local_guid}`);
  postpone('GUID_DISSIMILAR_KEYCHAIN', { secured_guid, local_guid });
}

/** What is still there when the app has been deleted and comes back. */
const lastingGuid = async () =>
  (edition.platform === 'windows' && deviceInfo.uuid) || (await secureStorage.get('Guid')) || (await secureStorage.get(''));

export async function prepareIds(): Promise<void> {
  const guid = await findGuid();
  if (edition.platform !== 'android') return;
  const { serial, androidId, imei } = deviceInfo;
  Object.assign(app_vars, { udid: storedOnce('udid', () => makeUdid(guid)), serial_number: serial, android_id: androidId, ouid: imei });
}

/** Numbers that many devices share. */
const worthless = new Set(['0123456789abcdef', '9774d56d682e549c']);
const isUsable = (id: string) => id.length >= shortestId && !worthless.has(id.toLowerCase());

/** The id that Android's shops know a device by. Its first digit tells what it is made of. */
function makeUdid(guid: string): string {
  const { serial, androidId } = deviceInfo;
  return isUsable(serial) ? `1${scramble(serial)}` : isUsable(androidId) ? `2${scramble(androidId)}` : `3${scramble(guid)}`;
}

/** Never to be changed: the server knows devices by what comes out. */
const digits = 'A3F07C5E19D2B864';

/** Hides what the id was, and always in the same way. */
const scramble = (id: string): string =>
  id.toUpperCase().replace(/[\dA-F]/g, (digit, at: number) => digits[(Number.parseInt(digit, 16) + at) % 16]!);
