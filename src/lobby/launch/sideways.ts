import { Screen } from '../../framework/screen/screen.ts';
import { build } from '../../framework/views/view.ts';
import { noticeTurn } from '../../framework/widgets/notices.ts';
import type { Host } from '../../runtime/host.ts';
import { flag } from '../../runtime/record.ts';
import { saved } from '../../runtime/settings.ts';
import { play } from '../../runtime/steps.ts';
import { words } from '../../runtime/words.ts';
import { games } from '../catalogue/catalogue.ts';
import { isHandheld } from '../catalogue/orientation.ts';
import { noticeView } from '../notifications/api.ts';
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
  notes.hasBeenAskedToTurnPhone = true;
  host.start(() => host.run(askToTurn));
}

/** Not as other toasts, which would lie behind what covers the change of rooms: this is the moment to turn the phone. */
async function askToTurn(host: Host): Promise<void> {
  await noticeTurn(host, { type: 'TurnPhone', isUrgent: true });
  const { toast, title, line } = await build(host, TurnNotice, host.get(Screen).flights);
  [title.text, line.text] = [words(host, 'lobby_turn_phone'), words(host, 'lobby_turn_phone_line')];
  await host.animate(play(toast, 'show'), play(toast, 'hide'));
}
