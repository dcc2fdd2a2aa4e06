/** What others ask about the player's clan. */

import type { Host } from '../../../runtime/host.ts';
import { isFeatureClansEnabled } from './config.ts';
import { ClanUserListModel, CurrentClanInfo } from './records.ts';
import { getCurrentClanId, ownClanInfo } from './service.ts';

export const currentClanId = async (host: Host): Promise<string> => (isFeatureClansEnabled(host) ? getCurrentClanId(host) : '');

export async function currentClanInfo(host: Host): Promise<CurrentClanInfo> {
  const clan = await host.ask(ownClanInfo);
  if (clan === ClanUserListModel.CLAN_NOT_FOUND || clan === ClanUserListModel.WITH_ERROR) return CurrentClanInfo.EMPTY;
  return {
    clanId: clan.id,
    clanInfoLogo: clan.clanLogo,
    clanMembers: clan.users.map(({ id, name, avatarUrl }) => ({ userId: id, userName: name, userAvatar: avatarUrl })),
  };
}
