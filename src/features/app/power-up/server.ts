import { int, maybe, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

export const PowerUpServer = server('stage_data:power_up_service_path', {
  state: get('power-up/state', {}, { progress: maybe({ spinsLeft: int, spins: int }), bonusId: text }),
});
