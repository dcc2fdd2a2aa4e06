import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { duringSeason, gameMission, gameWidget, missionItemView } from '../kit/api.ts';
import { DiggingDog } from './api.ts';
import { openArena } from './arena.ts';
import { digging } from './server.ts';
import { garden, logo } from './theme.ts';

const widget = gameWidget(
  digging,
  { type: 'DIGGING_DOG', title: 'digging_title', logo, theme: garden, open: (host) => openArena(host) },
  { extraRewardOf: ({ board }) => board.extraReward, needsOwnTile: true },
);
const mission = gameMission(
  digging,
  missionItemView('DiggingDog/MissionItem/sceneDiggingDogMissionsItem.object'),
  ({ board, cycle }) => ({
    coins: board.reward,
    boards: cycle.totalBoards,
    completionRewards: cycle.completionRewards,
    missionUntil: board.extraReward?.until,
  }),
  {
    id: 'DIGGING_DOG',
    title: 'digging_title',
    description: 'digging_mission',
    prize: logo,
    checkIt: (host) => openArena(host),
  },
);

export default feature({
  always: [answer(DiggingDog, { openArena: (host) => openArena(host) }), duringSeason(digging.id, digging.begin, widget, mission)],
});
