import { Screen } from '../../framework/screen/screen.ts';
import type { Host } from '../../runtime/host.ts';
import { games } from '../catalogue/catalogue.ts';
import { isHandheld } from '../catalogue/orientation.ts';
import { launchStack } from './launch-stack.ts';

/** A machine that may not stand upright on this device lies, however the player holds it. */
export function turnSideways(host: Host): void {
  const game = host.get(games).getById(host.get(launchStack).machine);
  if (game && !game.isPortrait && isHandheld(navigator.userAgent)) host.get(Screen).lie(host);
}
