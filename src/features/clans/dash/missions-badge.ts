import type { Host } from '../../../runtime/host.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { Clans } from '../clans/api.ts';
import { idsIn, withIds } from './id-text.ts';
import { missionsState } from './state.ts';

const Seen = saved({ ClanDashMissionSeenIds: text });

/** The clan's screen calls the player as long as there are missions that they have not seen. */
export function missionsBadge(host: Host): void {
  const seen = host.get(Seen);
  const missions = host.get(missionsState);
  const ids = () => missions.value.missions.map(({ id }) => id);
  const check = () => {
    const known = new Set(idsIn(seen.ClanDashMissionSeenIds));
    const isNew = ids().some((id) => !known.has(id));
    host.publish(Clans.newMissionsBadge, isNew);
  };
  host.own(() => host.publish(Clans.newMissionsBadge, false));
  missions.watch(host, check);
  host.on(Clans.checkMissionsBadge, check);
  host.on(Clans.missionsSeen, () => {
    seen.ClanDashMissionSeenIds = withIds(seen.ClanDashMissionSeenIds, ids());
    host.publish(Clans.newMissionsBadge, false);
  });
}
