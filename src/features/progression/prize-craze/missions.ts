/*
 * Shows the missions of a visit as rows and reacts to taps on them. The visit's state drives the
 * list: each new state hands over all missions again, and each row works out its look from its
 * mission and the event's lock. Taps on a row either go out as signals, open a tooltip or start a
 * claim. The progress last seen is kept in the saved settings, so that a row can start from it.
 */
import type { ListNode } from '../../../engine/input/list.ts';
import { showTip, tooltipItems, tooltipText } from '../../../framework/toolkit/tooltip.ts';
import { showTroubleshootInfoButton } from '../../../framework/toolkit/troubleshoot.ts';
import { missionParts, seasonGroundParts, showMission, showSeasonGround } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { counted, holder, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { byKey, num } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { Signal, type Source } from '../../../runtime/signal.ts';
import { words } from '../../../runtime/words.ts';
import { faceOf } from '../../../store/rewards/api.ts';
import { challengeDescription } from '../challenge-rules/api.ts';
import { claim } from './claims.ts';
import { isEmpty, isMissionLocked, type Mission, missionText } from './model.ts';
import { missionIcon } from './theme.ts';
import type { ArenaVisit } from './visit.ts';

const log = logger('PrizeCrazeMissions', Category.FEATURE);

const MissionItem = sceneView('PrizeCraze/Arena/sceneMissionItem.object', {
  ...missionParts,
  ...seasonGroundParts('bgHolder'),
  go: counted(missionParts.go),
  collect: counted(missionParts.collect),
  troubleshoot: holder('troubleshootInfoButtonHolder'),
});

const Seen = saved({ PrizeCrazeLastSeenProgress: byKey(num) });

/**
 * `locked` here means that the mission's turn has not come. A prize that the event still locks is
 * told apart through `rewardStatus`, so a row can be `ready` with a locked reward.
 */
const rowStates = { NOT_STARTED: 'locked', IN_PROGRESS: 'active', COMPLETED: 'ready', FINISHED: 'done' } as const;

function getDescription(host: Host, mission: Mission): string {
  const text = challengeDescription(host, mission);
  if (!text) log.warn(`No description found for mission ${missionText(mission)}`);
  return text ?? words(host, 'prizeCraze_loading');
}

/** Fills the list, and scrolls to the first mission that is not over. Tells when the player wants to go and play. */
export function listMissions(host: Host, list: ListNode, visit: ArenaVisit): Source<void> {
  const wantsToPlay = new Signal();
  const seen = host.get(Seen);
  // This holds on to the record as it was on arrival. The watch below puts a new record in the
  // settings, and reading from there would make the old and the new progress equal before a row is
  // drawn.
  const lastSeenProgress = seen.PrizeCrazeLastSeenProgress;

  const shown = rows(host, list, MissionItem, async (view, mission: Mission & { id: string }, me) => {
    const { uniqueId, type, progress, target, status, rewards } = mission;
    const isLocked = isMissionLocked(visit.state.value, mission);
    // An empty asset id becomes `undefined`, so that it isn't taken for the name of an asset. The
    // row shows the first face only, the tooltip all of them.
    const faces = rewards.map((sku) => faceOf(sku, { customAssetId: visit.state.value.assetId || undefined }));
    showMission(me, view, {
      icon: missionIcon(type),
      text: getDescription(me, mission),
      progress,
      seenProgress: lastSeenProgress[uniqueId],
      target,
      status: rowStates[status],
      reward: faces[0],
      rewardStatus: isLocked ? 'locked' : undefined,
    });
    // Comes after the row has read the old value. With 5 seen before and 12 now, the row gets 5
    // and 12; drawn again at 14, it gets 12 and 14.
    lastSeenProgress[uniqueId] = progress;
    me.on(view.go.tapped, () => wantsToPlay.emit());
    me.on(view.prize.tapped, () => showTip(me, view.prize, [tooltipText(words(me, 'prizeCraze_prize')), tooltipItems(faces)]));
    // The claim runs on the list's host and not on the row's `me`, so it doesn't depend on a row
    // that a new state may replace. A locked prize sends no request; the tapped button goes out
    // with the signal instead.
    me.on(view.collect.tapped, () =>
      isLocked ? visit.lockedMissionClaimAttempted.emit(view.collect) : claim(host, visit, mission, view.prize),
    );
    await Promise.all([
      showSeasonGround(me, view, status === 'FINISHED' ? undefined : visit.art('bg_mission'), 'withDefaultBg'),
      showTroubleshootInfoButton(me, view.troubleshoot, missionText(mission)),
    ]);
  });

  visit.state.watch(host, (state) => {
    // The rows need an `id`, and the mission's own unique id stays the same from state to state.
    shown.show(state.missions.map((mission) => ({ ...mission, id: mission.uniqueId })));
    // Built anew from the current missions, so ids of earlier events drop out. An empty state is
    // skipped, as it would wipe the record.
    if (!isEmpty(state)) seen.PrizeCrazeLastSeenProgress = Object.fromEntries(state.missions.map((one) => [one.uniqueId, one.progress]));
  });
  // With the first two missions finished, the index is 2. It is looked up once, so a later claim
  // doesn't move the list.
  shown.reveal(visit.state.value.missions.findIndex(({ status }) => status !== 'FINISHED'));
  return wantsToPlay;
}
