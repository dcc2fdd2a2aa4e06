import { flag, int, list, must, oneOf, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { MesConfig, MesRecord, MesUpdateRecord } from './model.ts';

const Event = { mechanicType: oneOf('OTHER', 'LINEAR'), shown: flag, config: MesConfig, state: MesRecord };

export const MesServer = server('stage_data:mes_service_path', {
  events: get('mes/events', {}, { events: list(Event) }),
  /** The player has seen that it has begun. */
  shown: post('mes/{energyType}/shown', { energyType: must(text) }, {}, { isRepeatable: true }),
  // What is claimed pays no second time, so a lost answer may be asked for again.
  claim: post(
    'mes/{energyType}/milestones/{milestoneId}/claim',
    { energyType: must(text), milestoneId: must(int) },
    { rewards: list(Sku) },
    { hasGuid: true },
  ),
});

export const MesUpdated = message('mes.updated', MesUpdateRecord);
