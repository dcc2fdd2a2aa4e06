import { edition, env } from '../../host/environment.ts';
import { plugin } from '../../host/plugins.ts';

/** Filled by `readDevice`. */
export const deviceInfo = {
  platform: '',
  version: '',
  model: '',
  manufacturer: '',
  uuid: '',
  serial: '',
  androidId: '',
  id_for_vendor: '',
  mac_address: '02:00:00:00:00:00',
  advertising_id: '',
  /** How fine the screen is, in Android's words. */
  densityBucket: '',
  /** Megabytes. */
  memory: 0,
  os: '',
  /** Changes while the player is on his way. */
  carrier: { prev: '', current: '', isConnect: true },
};

const connection = () => plugin('connection')?.type ?? '';

/** All that the device tells of itself. What it keeps to itself stays empty. */
export async function readDevice(): Promise<void> {
  const {
    platform = '',
    version = navigator.platform,
    model = 'browser',
    manufacturer = '',
    uuid = '',
    serial = '',
    memory = 0,
  } = plugin('device') ?? {};
  const advertising = await plugin('tracking')
    ?.getInfo()
    .catch(() => undefined);
  const screen = await plugin('screen')
    ?.get()
    .catch(() => undefined);
  Object.assign(deviceInfo, { platform, version, model, manufacturer, uuid, serial, androidId: uuid, id_for_vendor: uuid });
  deviceInfo.advertising_id = (!advertising?.limitAdTracking && advertising?.id) || '';
  deviceInfo.densityBucket = screen?.densityBucket ?? '';
  deviceInfo.memory = env.market === 'appstore' ? memory / 2 ** 20 : memory; // there they are bytes
  deviceInfo.os = `${platform} ${version}`;
  deviceInfo.carrier.prev = deviceInfo.carrier.current = connection();

  Object.assign(app_vars, {
    deviceInfo,
    platform: edition.device,
    device: edition.platform === 'android' ? `${manufacturer} ${model}` : model,
    os: edition.platform === 'android' ? deviceInfo.os : version,
    tz: new Date().getTimezoneOffset(),
    carrier: deviceInfo.carrier,
    ...(edition.platform !== 'android' && { id_for_advertiser: deviceInfo.advertising_id }),
    ...(edition.platform === 'ios' && { id_for_vendor: uuid, mac_address: deviceInfo.mac_address, ouid: 'Deprecated' }),
    ...(edition.platform === 'windows' && { hardwareId: serial, udid: uuid }),
  });
}

/** The game hears when the network comes and goes. */
export function watchNetwork(): void {
  for (const isConnect of [true, false]) {
    const name = isConnect ? 'online' : 'offline';
    document.addEventListener(name, () => {
      Object.assign(deviceInfo.carrier, { prev: deviceInfo.carrier.current, current: connection(), isConnect });
      document.dispatchEvent(new CustomEvent(`${name}Carrier`));
    });
  }
}
