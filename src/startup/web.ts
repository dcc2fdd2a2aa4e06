/**
 * The one script before the game on the web's pages: there is nothing to ask the player, and the page itself has
 * something to show until the game does.
 */

import { pageClientOf } from '../native/editions.ts';
import { env } from '../native/environment.ts';
import { startToLobby } from '../native/monitoring.ts';
import { deviceStorage } from '../runtime/base/storage-stub.ts';
import { configuration, eventService, loadConfiguration } from './late/configuration.ts';
import { startGame } from './late/game.ts';
import { chooseLanguage } from './late/language.ts';
import { openAnalytics } from './services/analytics.ts';
import { readDevice } from './services/device.ts';
import { offerFullScreen } from './services/full-screen.ts';
import { findGuid } from './services/identity.ts';

/** Players come to our own site by e-mail or by Facebook. */
globalThis.flash_vars = { client_type_id: pageClientOf(env.market, Boolean(app_vars.social_access_token), navigator) };

/** Fills the records of which the game learns who plays, and starts it. */
export async function startPage(): Promise<void> {
  deviceStorage(); // before anybody asks for a storage that the browser may refuse
  startToLobby.startPreloaderSpan();
  offerFullScreen(document.getElementById('gameview') as HTMLCanvasElement);
  await Promise.all([loadConfiguration(), chooseLanguage(), readDevice(), findGuid()]);
  openAnalytics(eventService());
  window.getDynamicConfigInstance = configuration;
  await startGame();
}
