import { edition } from '../../native/environment.ts';
import { lenient, list, num, reader, text } from '../../runtime/record.ts';
import { deviceInfo } from '../services/device.ts';
import { config } from './configuration.ts';

const Blocks = list({ platform: text, percentage: num, relative_to: text });
const read = reader(lenient(Blocks));

/** Whether this device comes into a part of the game without a login screen: a share of all devices does. */
export const mayPassThrough = (area: string): boolean => edition.can('lobbyAtOnce') && threshold(area) >= place();

/** 0 to 1. The share of an area can be one of another area's. */
function threshold(area: string, known: readonly string[] = []): number {
  const block = !known.includes(area) && read(config(`pass_through_access:${area}`))?.find(({ platform }) => platform === edition.platform);
  if (!block) return 0;
  const share = Math.min(100, Math.max(0, block.percentage)) / 100;
  return block.relative_to ? share * threshold(block.relative_to, [...known, area]) : share;
}

/** Where the device stands among all: above 0, so that a share of nothing is nobody. */
function place(): number {
  const digits = (deviceInfo.uuid || (app_vars.guid ?? '')).replaceAll('-', '').slice(0, 16);
  return digits ? Math.max(Number.parseInt(digits, 16) / 2 ** 64, Number.MIN_VALUE) : NaN;
}
