/** What the clan's widget tells of the missions while the player is elsewhere. */

import { hasFlag } from '../../../framework/feature.ts';
import { build, label, sceneView } from '../../../framework/views/view.ts';
import { addToShowingQueue } from '../../../framework/widgets/notices.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { isCurrentUserInClan } from '../clans/api.ts';
import { missionDescription } from './missions.ts';
import { isComplete, isLockedBonusMission, noMissions, shareDone } from './model.ts';
import { clanGoSettings } from './settings.ts';
import { missionsState } from './state.ts';

/** Which missions the player has hardly begun, by their ids. */
type ClanDashTabTooltipFlags = Readonly<Record<string, boolean>>;
const tabTooltipFlags = perSession(() => new Observable<ClanDashTabTooltipFlags>({}));

async function updateTabTooltipFlags(host: Host): Promise<void> {
  const known = host.get(missionsState).value;
  const state = known === noMissions || known.missions.length === 0 ? await missionsState.update(host) : known;
  if (!state) return;
  const settings = await host.ask(clanGoSettings);
  const least = { REGULAR: settings.tabTooltipProgressPercent, BONUS: settings.tabBonusMissionTooltipProgressPercent };
  host.get(tabTooltipFlags).value = Object.fromEntries(state.missions.map((one) => [one.id, shareDone(one) * 100 < least[one.type]]));
}

/** Beside the reels, once in a session: what the clan still needs from the player. */
const reminded = perSession(() => ({ isDone: false }));
export async function remindOfMissions(host: Host): Promise<void> {
  const once = host.get(reminded);
  if (once.isDone || !(await isCurrentUserInClan(host))) return;
  await updateTabTooltipFlags(host);
  if (!(await host.ask(clanGoSettings)).tabMissionCompletionTooltipEnabled) return;
  const flags = host.get(tabTooltipFlags).value;
  const mission = host.get(missionsState).value.missions.find((one) => flags[one.id] && !isLockedBonusMission(one) && !isComplete(one));
  if (!mission) return;
  once.isDone = true;
  const content = words(host, 'clan_dash_reminder', await missionDescription(host, mission));
  addToShowingQueue(host, 'CLANS', { content, type: 'ClanDashMission', focusWidget: true, isSingle: true });
}

const Unlocked = sceneView('Clans/Tab/sceneUnlockedBonusMissionNotification.object', {
  text0: label('text0'),
  text1: label('text1'),
  text2: label('text2'),
});
/** Whoever has done all missions gets one more. */
export function tellOfBonusMission(host: Host): void {
  if (!hasFlag(host, 'ClanDashBonusMission')) return;
  let wasLocked = false;
  host.get(missionsState).watch(host, ({ missions }) => {
    const bonus = missions.find(({ type }) => type === 'BONUS');
    const isUnlocked = wasLocked && bonus !== undefined && !isLockedBonusMission(bonus);
    wasLocked = bonus !== undefined && isLockedBonusMission(bonus);
    if (!isUnlocked) return;
    const notice = async (me: Host, into: Parameters<typeof build>[2]) => {
      const view = await build(me, Unlocked, into);
      view.text0.text = words(me, 'clan_dash_unlocked_0');
      view.text1.text = words(me, 'clan_dash_unlocked_1');
      view.text2.text = await missionDescription(me, bonus);
    };
    addToShowingQueue(host, 'CLANS', { content: [notice], type: 'ClanDashBonusMission', focusWidget: true, isSingle: true });
  });
}
