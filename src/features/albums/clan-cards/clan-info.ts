import { type Host, perSession } from '../../../runtime/host.ts';
import { ClanUserListModel, Clans } from '../../clans/clans/api.ts';

export interface ClanInfo {
  readonly clanId: string;
  readonly clanLogo: string;
  readonly clanMembers: readonly { readonly userId: string; readonly userName: string; readonly avatar: string }[];
}

const known = perSession(() => ({ clan: undefined as ClanInfo | undefined }));
/** The player's clan; while it can't be had, as it was known last. Nothing for who has none. */
export async function clanInfo(host: Host): Promise<ClanInfo | undefined> {
  const told = await host.ask(Clans.getClanInfo);
  const kept = host.get(known);
  if (told === ClanUserListModel.CLAN_NOT_FOUND) kept.clan = undefined;
  else if (told.id)
    kept.clan = {
      clanId: told.id,
      clanLogo: told.clanLogo.mediumLogoUrl,
      clanMembers: told.users.map(({ id: userId, name: userName, avatarUrl: avatar }) => ({ userId, userName, avatar })),
    };
  return kept.clan;
}
