import { feature } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { menuItem } from '../../../lobby/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { CheatServer } from './server.ts';

/** Who waits for a bonus, those first who have waited longest. */
async function showWaitingUsers(host: Host): Promise<void> {
  const answer = await busy(host, (me) => me.ask(CheatServer.waiting));
  if (!answer) return;
  const lines = answer.users
    .toSorted((a, b) => b.Waiting - a.Waiting)
    .map((user) => `${user.UserName} (${user.UserId}): ${user.BonusType}`);
  await host.show(GenericPopup, {
    title: words(host, 'cheat_waiting'),
    lines: [lines.join('\n') || words(host, 'cheat_nobody')], // as one, since the popup has only three
    buttons: [words(host, 'popups_btnName_Ok')],
  });
}

export default feature({
  always: [(host) => menuItem(host, { id: 'cheat', icon: 'friends', caption: 'cheat_waiting', open: showWaitingUsers })],
});
