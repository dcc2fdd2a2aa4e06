import { edition, env } from '../../native/environment.ts';
import { plugin, tryToAsk } from '../../native/plugins.ts';
import { tell } from './tell.ts';

/** Filled by `readDevice`. What the device keeps to itself stays empty. */
export const deviceInfo = {
  available: false,
  platform: '',
  version: '',
  framework_version: '',
  os: '',
  model: 'browser',
  manufacturer: '',
  vendor_type: 'Google',
  isVirtual: false,
  uuid: '',
  serial: '',
  androidId: '',
  id_for_vendor: '',
  imei: '',
  mac_address: '02:00:00:00:00:00',
  advertising_id: '',
  /** How fine the screen is, in Android's words. */
  densityBucket: '',
  /** Megabytes. */
  memory: 0,
  associatedDomains: [] as readonly string[],
  /** Changes while the player is on their way. */
  carrier: { prev: '', current: '', isConnect: true },
};

/** A developer wants to begin as somebody whom the server has never seen. */
export const isNewUser = (): boolean => !env.release && Boolean(Reflect.get(globalThis, '__debugCreateNewUser'));
/** Ids of fewer letters tell no device from another. */
export const shortestId = 10;
const generateId = (id = '') => (isNewUser() && id.length >= shortestId ? `${id}test${Date.now()}` : id);

const connection = () => plugin('connection')?.type ?? '';

/** It fails when the device does not say who it is: the ids that are made of that stay for good. */
export async function readDevice(): Promise<void> {
  const device = plugin('device');
  if (device) {
    const { platform, version, frameworkVersion, model, manufacturer, isVirtual, uuid, serial, memory } = device;
    Object.assign(deviceInfo, { available: true, platform, version, framework_version: frameworkVersion, model, manufacturer, isVirtual });
    Object.assign(deviceInfo, { uuid, id_for_vendor: uuid, androidId: generateId(uuid), serial: generateId(serial) });
    deviceInfo.associatedDomains = device.associatedDomains ?? [];
    deviceInfo.memory = env.market === 'appstore' ? memory / 2 ** 20 : memory;
  } else deviceInfo.version = navigator.platform;
  deviceInfo.os = `${deviceInfo.platform} ${deviceInfo.version}`;

  const [screen, network] = await Promise.all([
    tryToAsk('screen', (plug) => plug.get()),
    tryToAsk('connection', connection),
    readAdvertisingId(),
  ]);
  deviceInfo.densityBucket = screen?.densityBucket ?? '';
  deviceInfo.carrier.prev = deviceInfo.carrier.current = network ?? '';

  const { manufacturer, model, os, version, uuid, mac_address, carrier } = deviceInfo;
  const own = {
    android: { device: `${manufacturer} ${model}`, os },
    ios: { id_for_vendor: uuid, mac_address, ouid: 'Deprecated' },
    windows: { device: device?.friendlyName ?? model, hardwareId: device?.hardwareId, udid: generateId(device?.uniqueId) },
    web: {},
  };
  const common = { deviceInfo, platform: edition.device, device: model, os: version, tz: new Date().getTimezoneOffset(), carrier };
  Object.assign(app_vars, common, own[edition.platform]);
}

/** Players who don't want to be followed have none. */
export async function readAdvertisingId(): Promise<void> {
  const info = await tryToAsk('tracking', (plug) => plug.getInfo());
  app_vars.id_for_advertiser = deviceInfo.advertising_id = (!info?.limitAdTracking && info?.id) || '';
}

/** The game hears when the network comes and goes. */
export function networkChanged(isConnect: boolean): void {
  Object.assign(deviceInfo.carrier, { prev: deviceInfo.carrier.current, current: connection(), isConnect });
  tell(isConnect ? 'onlineCarrier' : 'offlineCarrier');
}
