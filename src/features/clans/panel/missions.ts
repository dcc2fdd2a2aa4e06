import { hasFlag } from '../../../framework/feature.ts';
import type { Host } from '../../../runtime/host.ts';
import { getCurrentClanId } from '../clans/api.ts';
import { ClanDash } from '../dash/api.ts';

/** What the clan dash has for the player to do. Nobody without a clan has missions. */
export async function clanDashMissionsInfo(host: Host) {
  const clanId = hasFlag(host, 'ClanDash') ? await getCurrentClanId(host) : '';
  return clanId ? host.ask(ClanDash.missionsInfo, { clanId }) : ClanDash.missionsInfo.fallback;
}
