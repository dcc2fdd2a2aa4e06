/** Clans that choose who joins take their time: the player hears their answer wherever they are by then. */

import { escapeMarkup } from '../../../engine/text/markup.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { openClanArena, searchClan } from './open.ts';
import { visitedClans } from './pages.ts';
import { ClanStatusChanged } from './server.ts';

const activationSource = 'ClanAnswer';

export function tellOfAnswers(host: Host): void {
  host.on(ClanStatusChanged, async ({ clanId, clanName, reason }) => {
    if (reason !== 'ACCEPTED' && reason !== 'REJECTED' && reason !== 'CLOSED') return;
    const line = { ACCEPTED: 'clans_in', REJECTED: 'clans_no', CLOSED: 'clans_gone' }[reason];
    const isIn = reason === 'ACCEPTED';
    await interrupt(host, { rank: 'news', in: ['LOBBY', 'GAME'] }, async (me) => {
      if (isIn && me.get(visitedClans).has(clanId)) return; // they have found out by themselves
      const choice = await me.show(GenericPopup, {
        title: words(me, isIn ? 'clans_in_title' : 'clans_no_title'),
        lines: [words(me, line, escapeMarkup(clanName))],
        picture: 'ui/shield',
        buttons: [words(me, 'popups_btnName_Ok'), words(me, isIn ? 'clans_in_visit' : 'clans_find')],
      });
      if (choice === 'SECOND_BUTTON') await (isIn ? openClanArena : searchClan)(me, { activationSource });
    });
  });
}
