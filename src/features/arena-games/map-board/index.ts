import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { duringSeason, gameMission, missionItemView } from '../kit/api.ts';
import { MapCraze } from './api.ts';
import { openArena, showInfo } from './arena.ts';
import { mapCraze } from './server.ts';
import { logo } from './theme.ts';

const mission = gameMission(
  mapCraze,
  missionItemView('MapCraze/MissionItem/sceneMapCrazeMissionsItem.object'),
  ({ board, cycle }) => ({
    coins: board.reward,
    boards: cycle.totalBoards,
    completionRewards: cycle.completionRewards,
    missionUntil: board.extraReward?.until,
  }),
  { id: 'MAP_CRAZE', title: 'map_title', description: 'map_mission', prize: logo, checkIt: (host) => openArena(host) },
);

export default feature({
  always: [answer(MapCraze, { open: (host) => openArena(host), openInfo: showInfo }), duringSeason(mapCraze.id, mapCraze.begin, mission)],
});
