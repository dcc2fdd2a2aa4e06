import { pageLauncher } from '../../../src/app/login-bridge.ts';
import { main } from '../../../src/app/main.ts';
import { IDevice, ownFootprint } from '../../../src/net/device.ts';
import { IGameSession } from '../../../src/net/session.ts';
import type { Host } from '../../../src/runtime/host.ts';
import { provide } from '../../../src/runtime/inject.ts';
import { loadConfig } from '../../../src/runtime/server/config.ts';
import { configAddress } from '../../config-address.ts';
import { offerLogins } from '../../pages/page-login.ts';

/** From now on this tab has a player of its own, and the browser's usual guest stays as they are. */
export const playAsOwnGuest = (): void => void Object.defineProperty(window, 'localStorage', { value: sessionStorage });

export const playerOf = (session: Host): number => Number(session.get(IGameSession).userId);

/** Whoever logs in after the browser's data were cleared is somebody else. */
const deviceIn = (language: string) =>
  provide(IDevice, (app) => {
    const browser = IDevice.make!(app);
    return {
      ...browser,
      facts: { ...browser.facts, language },
      get footprint() {
        return ownFootprint();
      },
    };
  });

/** The whole game, in German with `&language=de`. It loads the lobby when `loggedIn` is done. */
export function startGame(loggedIn: (session: Host) => Promise<unknown>): Promise<never> {
  const language = new URLSearchParams(location.search).get('language') ?? 'en';
  const config = loadConfig(configAddress, { tags: ['JS', language.toUpperCase()] });
  offerLogins();
  const own = [pageLauncher, deviceIn(language)];
  return main(document.body.appendChild(document.createElement('canvas')), { config, language, loggedIn, own });
}
