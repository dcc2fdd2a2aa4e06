/*
 * Runs the game's client in this Node process against a server at a given address. `start` loads
 * that server's config and opens the `App` host in a fresh root scope, with providers that stand
 * in for the device, network, texts, storage and launcher; `play` does the same and then logs in.
 * What the game saves and what it tells its launcher stay on the `Headless` instance, so a second
 * start of the same instance finds them again.
 */
import { WebSocket } from 'ws';
import { logIn } from '../../src/net/api.ts';
import { type Device, IDevice } from '../../src/net/device.ts';
import { ILauncher, noLauncher } from '../../src/net/launcher.ts';
import { loginModes } from '../../src/net/login-modes.ts';
import { INetwork } from '../../src/net/network.ts';
import { newId } from '../../src/runtime/base/bytes.ts';
import { Host } from '../../src/runtime/host.ts';
import { provide, Scope } from '../../src/runtime/inject.ts';
import { loadConfig } from '../../src/runtime/server/config.ts';
import { IAppSettingsProvider, IDynamicConfig, IGamerSettings, settingsInMemory } from '../../src/runtime/settings.ts';
import { Signal } from '../../src/runtime/signal.ts';
import { ITextResolver } from '../../src/runtime/words.ts';
import { configAddress } from '../config-address.ts';

Object.assign(globalThis, { WebSocket }); // as browsers have it

const device = {
  edition: 'desktop',
  version: '0.1.0',
  loginMode: loginModes.STANDALONE,
  clientType: 146,
  facts: {},
  headers: { 'X-MRBD-Client-Type': 'UWP' },
} as const;

/** A device without a screen: the real client on the real server, in this process. It keeps what the game saves on it. */
export class Headless {
  readonly #saved = settingsInMemory();
  /** What the game has told those around it. */
  readonly told: string[] = [];

  /**
   * Without a footprint each instance is a new device. Pass an earlier one to be recognised as the
   * same device.
   */
  constructor(
    private readonly address: string,
    private readonly footprint = newId(),
  ) {}

  /** Starts the game; by default as a guest. */
  async start(login: Partial<Device> = {}, settings: object = {}): Promise<Host> {
    // `settings` is spread last, so its keys win over those of the loaded config.
    const config = { ...(await loadConfig(this.address + configAddress)), ...settings };
    const tell = async (what: string) => void this.told.push(what);
    return new Host(new Scope('root')).open('App', [
      provide(IDynamicConfig, () => config),
      provide(IDevice, () => ({ ...device, footprint: this.footprint, restart: () => tell('restart'), ...login })),
      provide(INetwork, () => ({ isOnline: true, isThere: true, changed: new Signal() })),
      provide(ITextResolver, () => ({ getString: (key) => key })),
      provide(IAppSettingsProvider, () => this.#saved),
      provide(ILauncher, () => ({
        ...noLauncher,
        loginCompleted: (player) => tell(player ? 'in' : 'not in'),
        logOut: () => tell('logOut'),
      })),
    ]);
  }

  /**
   * The factory makes new gamer settings, unlike `#saved`, which is shared by the starts of this
   * instance.
   */
  async play(login?: Partial<Device>, settings?: object): Promise<Host> {
    return logIn(await this.start(login, settings), [provide(IGamerSettings, () => settingsInMemory())]);
  }
}

export const playHeadless = (address: string, footprint: string): Promise<Host> => new Headless(address, footprint).play();
