import { Screen } from '../../framework/screen/screen.ts';
import { Machines } from '../../machine/api.ts';
import type { Host } from '../../runtime/host.ts';
import { flag } from '../../runtime/record.ts';
import { saved } from '../../runtime/settings.ts';
import { words } from '../../runtime/words.ts';
import { games } from '../catalogue/catalogue.ts';
import { isHandheld } from '../catalogue/orientation.ts';
import { noticeView, showNotice } from '../notifications/api.ts';
import { launchStack } from './launch-stack.ts';

const TurnNotice = noticeView('Lobby/sceneTurnPhone.object');
const Notes = saved({ hasBeenAskedToTurnPhone: flag });

/** A machine that may not stand upright on this device lies, however the player holds it. The first time it says so. */
export function turnSideways(host: Host): void {
  const game = host.get(games).getById(host.get(launchStack).machine);
  if (!game || game.isPortrait || !isHandheld(navigator.userAgent)) return;
  const [screen, notes] = [host.get(Screen), host.get(Notes)];
  const isHeldUpright = screen.isUpright;
  screen.lie(host);
  if (!isHeldUpright || notes.hasBeenAskedToTurnPhone) return;
  host.start(async (me) => {
    await me.next(Machines.ready); // until then it would lie behind what covers the change of rooms
    notes.hasBeenAskedToTurnPhone = true;
    await showNotice(me, TurnNotice, words(me, 'lobby_turn_phone'), words(me, 'lobby_turn_phone_line'));
  });
}
