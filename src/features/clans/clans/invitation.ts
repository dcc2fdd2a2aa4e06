/** Invites a player without a clan to join one, from a place where only members can go on. */

import { popup } from '../../../framework/popups/popup.ts';
import { closes, counted } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { perSession } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';
import { quickJoinClan, searchClan } from './open.ts';
import type { ClanFlowResult } from './records.ts';

const InvitationPopup = popup('Clans/JoinVer2/sceneClanJoinInvite@.object', {
  quickJoin: counted(closes('quickJoinBtn', 'REQUESTED_TO_QUICK_JOIN')),
  search: counted(closes('clanSearchBtn', 'REQUESTED_TO_FIND')),
  close: counted(closes('closeBtn', 'CLOSED')),
});

const invited = perSession(() => ({ hasBeen: false }));

/** With `onlyOnce` nothing happens if the player has been invited since they logged in. */
export async function showClanJoinInvite(
  host: Host,
  { onlyOnce, activationSource }: { readonly onlyOnce: boolean; readonly activationSource: string },
): Promise<ClanFlowResult> {
  const known = host.get(invited);
  if (onlyOnce && known.hasBeen) return 'NONE';
  known.hasBeen = true;
  const choice = (await host.show(InvitationPopup)) ?? 'CLOSED';
  logEvent(host, 'CLAN_JOIN_INVITATION', { activation_source: activationSource, result: choice });
  if (choice === 'REQUESTED_TO_FIND') return searchClan(host, { activationSource });
  return choice === 'REQUESTED_TO_QUICK_JOIN' ? quickJoinClan(host, { activationSource }) : choice;
}
