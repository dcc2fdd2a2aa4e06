import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, holder, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { gameMission, gameWidget, missionItemView } from '../kit/api.ts';
import { openArena } from './arena.ts';
import { tumblefold } from './server.ts';
import { smallArena } from './small-arena.ts';
import { logo, pond } from './theme.ts';

const FeatureIcon = sceneView('Tumblefold/FeatureWidget/sceneFeatureIcon.object', { symbol: holder('symbolContainet') });
const MissionItem = missionItemView('Tumblefold/MissionItem/sceneTumblefoldMissionsItem.object');

export const widget = gameWidget(
  tumblefold,
  {
    type: 'TUMBLEFOLD',
    title: 'tumblefold_title',
    logo: (host: Host, into: SceneNode) => build(host, FeatureIcon, into),
    flyIcon: logo,
    theme: pond,
    expanded: smallArena,
    open: (host) => openArena(host),
  },
  { extraRewardOf: ({ board }) => board.extraReward },
);

export const mission = gameMission(
  tumblefold,
  MissionItem,
  (game) => ({
    coins: game.board.reward,
    boards: game.cycle.totalBoards,
    completionRewards: game.cycle.completionRewards,
    missionUntil: game.board.extraReward?.until,
  }),
  {
    id: 'TUMBLEFOLD',
    title: 'tumblefold_title',
    description: 'tumblefold_mission',
    prize: logo,
    checkIt: (host) => openArena(host),
  },
);
