import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { flag, int } from '../../runtime/record.ts';
import { logEvent } from '../../runtime/server.ts';
import { config } from '../../runtime/settings.ts';

const log = logger('BonusServiceAnswerCheck', Category.API);

const maintenanceCodes = new Set([503, -503]);

/** False, and told to us, when the error code in an answer says that the bonus service is under maintenance. */
export function checkBonusService(host: Host, errorCode: number, requestName = ''): boolean {
  if (!maintenanceCodes.has(errorCode)) return true;
  const message = `${requestName} failed with error code in body ${errorCode}. Bonus service unreachable`;
  log.error(message);
  logEvent(host, 'BONUS_SERVICE_REQUEST_ERROR', { message });
  return false;
}

/** Hands over one field of an asset, from values that are named "<asset id>_<field>". */
export function tryUpdateField(values: ReadonlyMap<string, string>, assetId: string, field: string, set: (value: string) => void): void {
  const value = values.get(`${assetId}_${field}`);
  if (value !== undefined) set(value);
}

const Sending = config({ LOGGING_SEND_LOG_ID_TO_SUPPORT: flag });
const Timeout = config({ LOGGING_SEND_LOG_ID_TO_SUPPORT_TIMEOUT_MS: int });

export function supportLogSettings(host: Host): { sendLogIdToSupport: boolean; sendLogIdToSupportTimeout: number | undefined } {
  const isOn = host.get(Sending).LOGGING_SEND_LOG_ID_TO_SUPPORT;
  return {
    sendLogIdToSupport: isOn,
    sendLogIdToSupportTimeout: isOn ? host.get(Timeout).LOGGING_SEND_LOG_ID_TO_SUPPORT_TIMEOUT_MS : undefined,
  };
}
