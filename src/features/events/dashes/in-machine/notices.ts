import { showTip } from '../../../../framework/toolkit/tooltip.ts';
import { widgetAnchor, widgetShown } from '../../../../framework/widgets/tile.ts';
import { isSidePanelActive, notify } from '../../../../machine/side-panel/api.ts';
import { at, clock } from '../../../../runtime/clock.ts';
import { type Host, perSession } from '../../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../../runtime/observable.ts';
import { flag } from '../../../../runtime/record.ts';
import { saved } from '../../../../runtime/settings.ts';
import { inTurn } from '../../../../runtime/turns.ts';
import { words } from '../../../../runtime/words.ts';
import { challengeDescription } from '../../../progression/challenge-rules/api.ts';
import { collectSync, type DashesMissionType, machineActivitySync, RegularChallenges, SuperChallenges } from '../api.ts';
import { type DashesMission, type DashesMissions, leadingMission, shownMissions } from '../challenges/missions.ts';
import { log } from '../log.ts';
import { shownBooster } from '../super/booster.ts';
import { STAGE_EXPIRATION_THRESHOLD_MS } from '../super/sharp-dasher.ts';
import { sellExtraTime } from '../super/widget.ts';
import { DD_MISSION_ID, SUPER_MISSION_ID } from './widgets.ts';

const MISSION_TOOLTIP_SEEN_PROPERTY = 'DashesMissionTooltipSeen';
const Seen = saved({ [MISSION_TOOLTIP_SEEN_PROPERTY]: flag });
const NOTICE_MS = 6000;

interface Notice {
  readonly missionId: string;
  readonly text: string;
  /** The player has seen it. What this shows belongs to the same turn. */
  readonly consumed?: (host: Host) => unknown;
}

const idOf = ({ type }: DashesMission) => (type === 'SUPER' ? SUPER_MISSION_ID : DD_MISSION_ID);

/** What the player has been offered in this session, and for which limit. */
const offered = perSession(() => new Set<string>());
/** Changes with each limit that the player reaches. */
const failureOf = (mission: DashesMission | undefined): string | undefined =>
  mission?.challenge.status === 'FAILED' ? `${mission.challenge.achievementId} ${mission.progress?.spins?.limit}` : undefined;

/** Each mission that has run out of spins offers more of them, once. Meanwhile `cover` is covered, and turned to that mission. */
export function offerSpinsOnce(
  host: Host,
  cover: { isCovered: boolean } = { isCovered: false },
  turnTo: (type: DashesMissionType) => void = () => {},
): void {
  const [missions, rested] = [host.get(shownMissions), machineActivitySync(host)];
  const offer = inTurn(host, async (me, type: DashesMissionType, key: string, until: Host) => {
    const mission = missions.value[type];
    if (until.ended || !mission || host.get(offered).has(key)) return;
    me.own(until.own(() => me.end()));
    await rested(me);
    host.get(offered).add(key);
    const { extendSpins } = type === 'SUPER' ? SuperChallenges : RegularChallenges;
    turnTo(type);
    cover.isCovered = true;
    me.own(() => void (cover.isCovered = false));
    await me.ask(extendSpins, { progress: mission.progress?.percentage ?? 0 });
  });
  for (const type of ['REGULAR', 'POWER', 'SUPER'] as const)
    stateSwitch(
      host,
      mapped(missions, (now) => failureOf(now[type])),
      (me, key) => key && offer(type, key, me),
    );
}

/** The panel beside the reels tells what the player works on, that only one mission is left, and that time or spins run out. */
export async function panelNotices(host: Host): Promise<void> {
  if (!isSidePanelActive(host)) return;
  log.info('Your feature [DashesMspMissions] is started successfully!');
  const [rested, collected] = [machineActivitySync(host), collectSync(host)];
  const tell = inTurn(host, async (me, { missionId, text, consumed }: Notice) => {
    const name = { type: 'DASHES', mission: missionId } as const;
    me.own(notify(me, { panel: 'missions', missionId, missionType: 'DashesRegular' }));
    await widgetShown(me, name);
    await rested(me);
    await collected(me);
    const anchor = widgetAnchor(me, name);
    if (!anchor) return;
    await showTip(me, anchor, text, NOTICE_MS);
    await consumed?.(me);
  });

  const seen = host.get(Seen);
  const missions = host.get(shownMissions);
  const first = leadingMission(missions.value);
  const description = first?.progress && challengeDescription(host, first.progress.achievement);
  if (first && description && first.challenge.status !== 'FAILED' && !seen[MISSION_TOOLTIP_SEEN_PROPERTY])
    host.start(() =>
      tell({ missionId: idOf(first), text: description, consumed: () => void (seen[MISSION_TOOLTIP_SEEN_PROPERTY] = true) }),
    );

  let before = first;
  host.on(missions.changed, (now: DashesMissions) => {
    const leading = leadingMission(now);
    const isNew = leading?.challenge.id !== before?.challenge.id;
    before = leading;
    if (isNew && leading?.isLast) host.start(() => tell({ missionId: idOf(leading), text: words(host, 'dashes_oneLeft') }));
  });

  offerSpinsOnce(host);

  const stageEnd = mapped(host.get(shownBooster), (state) => state?.stageExpiration ?? 0);
  stateSwitch(host, stageEnd, async (me, end) => {
    if (end <= clock.now()) return; // it has been over before the player came
    await me.next(at(end - STAGE_EXPIRATION_THRESHOLD_MS));
    await tell({ missionId: SUPER_MISSION_ID, text: words(me, 'dashes_boosterEnds'), consumed: sellExtraTime });
  });
}
