import { anything, int, num, oneOf } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';

export const LevelBarServer = server('stage_data:level_bar_service_path', { info: get('level-bar/info', {}, { info: anything }) });

/** After each spin of a level that has a mission. */
export const MissionChanged = message('levelBar.mission', {
  level: int,
  coinsGained: num,
  spinsLeft: int,
  status: oneOf('IN_PROGRESS', 'ACHIEVED'),
});
