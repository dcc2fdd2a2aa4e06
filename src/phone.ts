import { version } from '../package.json';
import { main } from './main.ts';
import { type Device, IDevice, ownFootprint } from './net/device.ts';
import { loginModes } from './net/login-modes.ts';
import { INetwork, type Network } from './net/network.ts';
import { provide } from './runtime/inject.ts';
import { Signal } from './runtime/signal.ts';

/** How the server numbers guests of the game from each app store. */
const guests = { googleplay: 36, galaxy: 432, amazon: 35, pras: 153, appstore: 29 };
export type Market = keyof typeof guests;

/** The game on a phone, whose host plays the browser. */
export const playOnPhone = (market: Market, configAddress: string): Promise<never> =>
  main(document.getElementById('gameview') as HTMLCanvasElement, configAddress, [
    provide(IDevice, () => device(market)),
    provide(INetwork, network),
  ]);

const device = (market: Market): Device => ({
  edition: 'mobile',
  version,
  footprint: ownFootprint(),
  loginMode: loginModes.STANDALONE,
  clientType: guests[market],
  facts: { tz: -new Date().getTimezoneOffset() / 60, language: 'en', device: navigator.userAgent, os: navigator.platform },
  headers: {},
  restart: () => location.reload(),
});

/** The host says when something changes. Before that, all is well. */
function network(): Network {
  const changed = new Signal();
  const now = { isOnline: true, isShown: true };
  const events = { online: { isOnline: true }, offline: { isOnline: false }, resume: { isShown: true }, pause: { isShown: false } };
  for (const [name, change] of Object.entries(events))
    document.addEventListener(name, () => {
      Object.assign(now, change);
      changed.emit();
    });
  return {
    changed,
    get isOnline() {
      return now.isOnline;
    },
    get isThere() {
      return now.isOnline && now.isShown;
    },
  };
}
