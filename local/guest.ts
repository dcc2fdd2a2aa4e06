import { logIn } from '../src/net/api.ts';
import { Host } from '../src/runtime/host.ts';
import { one, provide, type Registration, Scope } from '../src/runtime/inject.ts';
import { loadConfig } from '../src/runtime/server/config.ts';
import { IAppSettingsProvider, IDynamicConfig, settingsIn } from '../src/runtime/settings.ts';
import { ExternalApi } from '../src/shell/external-api.ts';
import { configAddress } from './config-address.ts';

/** What runs before anybody has logged in. */
export async function device(): Promise<Host> {
  const config = await loadConfig(configAddress);
  return new Host(new Scope('root')).open('App', [
    provide(IDynamicConfig, () => config),
    provide(IAppSettingsProvider, () => settingsIn(localStorage)),
    one(ExternalApi),
  ]);
}

/** A logged-in session for a development screen: this browser's guest, on the stand-in game server. */
export const guest = async (services: readonly Registration[] = []): Promise<Host> => logIn(await device(), services);
