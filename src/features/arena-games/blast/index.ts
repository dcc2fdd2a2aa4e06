import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { build, holder, sceneView } from '../../../framework/views/view.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { fill, words } from '../../../runtime/words.ts';
import { getCoinsAmount, getData, rewardKind, SkuId } from '../../../store/rewards/api.ts';
import { duringSeason, gameMission, gameWidget, missionItemView } from '../kit/api.ts';
import { Blast } from './api.ts';
import { openArena } from './arena.ts';
import { blastGame } from './server.ts';
import { smallArena } from './small-arena.ts';
import { ice, logo } from './theme.ts';

const BlastFeatureIconView = sceneView('Blast/FeatureWidget/sceneFeatureIcon.object', { icon: holder('iconHolder') });
const open = (host: Host) => openArena(host, false);

const widget = gameWidget(blastGame, {
  type: 'BLAST_SEASONAL',
  title: 'blast_title',
  logo: (host: Host, into: SceneNode) => build(host, BlastFeatureIconView, into),
  flyIcon: logo,
  theme: ice,
  expanded: smallArena,
  open,
});

const mission = gameMission(
  blastGame,
  missionItemView('Blast/MissionItem/sceneBlastMissionsItem.object'),
  ({ board, cycle }) => ({
    coins: getCoinsAmount(board.boardCompletionRewards),
    boards: cycle.totalBoards,
    completionRewards: cycle.completionRewards,
    missionUntil: undefined,
  }),
  { id: 'BLAST', title: 'blast_title', description: 'blast_mission', prize: logo, checkIt: open },
);

/** A board brings so many of them, other features some hours with it. */
const superBoom = rewardKind(SkuId.BLAST_SUPER_BOOM_BOOSTER, {
  description(sku, host, found = '') {
    const hours = (getData(sku, 'duration')?.durationSec ?? 0) / 3600;
    return hours > 0 ? fill(found, [hours]) : words(host, 'blast_superBooms', sku.skuData.amount ?? 1);
  },
});

export default feature({
  always: [
    superBoom,
    answer(Blast, { openArena: (host, how) => openArena(host, how?.isInCanvas ?? false) }),
    duringSeason(blastGame.id, blastGame.begin, widget, mission),
  ],
});
