import { WebSocket } from 'ws';
import { logIn } from '../../src/net/api.ts';
import { IDevice } from '../../src/net/device.ts';
import { loginModes } from '../../src/net/login-modes.ts';
import { INetwork } from '../../src/net/network.ts';
import { Host } from '../../src/runtime/host.ts';
import { provide, Scope } from '../../src/runtime/inject.ts';
import { loadConfig } from '../../src/runtime/server/config.ts';
import { IAppSettingsProvider, IDynamicConfig, IGamerSettings, type ISettingsProvider } from '../../src/runtime/settings.ts';
import { Signal } from '../../src/runtime/signal.ts';
import { configAddress } from '../config-address.ts';

Object.assign(globalThis, { WebSocket }); // as browsers have it

const memory = (): ISettingsProvider => {
  const texts = new Map<string, string>();
  return { get: (key) => texts.get(key), set: (key, text) => void (text === undefined ? texts.delete(key) : texts.set(key, text)) };
};

const device = {
  edition: 'desktop',
  version: '0.1.0',
  loginMode: loginModes.STANDALONE,
  clientType: 146,
  facts: {},
  headers: { 'X-MRBD-Client-Type': 'UWP' },
  restart() {},
} as const;

/** A player without a screen: the real client on the real server, in this process. */
export async function playHeadless(address: string, footprint: string): Promise<Host> {
  const config = await loadConfig(address + configAddress);
  const app = new Host(new Scope('root')).open('App', [
    provide(IDynamicConfig, () => config),
    provide(IDevice, () => ({ ...device, footprint })),
    provide(INetwork, () => ({ isOnline: true, isThere: true, changed: new Signal() })),
    provide(IAppSettingsProvider, memory),
  ]);
  return logIn(app, [provide(IGamerSettings, memory)]);
}
