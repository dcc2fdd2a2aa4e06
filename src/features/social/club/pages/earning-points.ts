import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { busy } from '../../../../framework/popups/busy.ts';
import { missionParts, showMission } from '../../../../framework/views/kit-views.ts';
import { rows } from '../../../../framework/views/rows.ts';
import { build, list, sceneView } from '../../../../framework/views/view.ts';
import type { Host } from '../../../../runtime/host.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { faceOf, skuOf } from '../../../../store/rewards/api.ts';
import { challengeDescription } from '../../../progression/challenge-rules/api.ts';
import type { ClubMission } from '../server.ts';
import { benefitIcon } from '../theme.ts';
import type { ArenaVisit } from './arena-visit.ts';
import { collectMission } from './glim-club.ts';

const Page = sceneView('GlimClub/Benefits/sceneEarningPointsPage.object', { missions: list('missions') });
const MissionItem = sceneView('GlimClub/Benefits/sceneClubMissionItem.object', missionParts);

const icons: Readonly<Record<string, string>> = {
  spins: 'GlimClub/spins',
  wins: 'GlimClub/wins',
  bigWins: 'GlimClub/big-wins',
  coinsWon: 'GlimClub/coins-won',
};
const statusOf = ({ progress, target, isCollected }: ClubMission) => (isCollected ? 'done' : progress >= target ? 'ready' : 'active');

/** Today's missions. What they bring counts as soon as it is collected. */
export async function earningPointsPage(host: Host, into: SceneNode, { data, close }: ArenaVisit): Promise<void> {
  const view = await build(host, Page, into);
  const missions = rows(host, view.missions, MissionItem, (row, mission: ClubMission, me) =>
    showMission(me, row, {
      icon: icons[mission.counts] ?? benefitIcon('LEVEL_UP'),
      text: challengeDescription(me, { type: mission.counts, target: mission.target }) ?? '',
      progress: mission.progress,
      target: mission.target,
      status: statusOf(mission),
      reward: faceOf(skuOf(SkuId.GLIM_CLUB_POINTS, mission.points)),
    }),
  );
  data.watch(host, ({ missions: all }) => missions.show(all));
  host.on(missions.tapped, ([what, { id }]) => {
    if (what === 'go') close('CLOSE');
    return what === 'collect' ? busy(host, (me) => me.ask(collectMission, { id })) : undefined;
  });
}
