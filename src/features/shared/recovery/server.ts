import { list, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

export const RecoveryServer = server('stage_data:recovery_service_path', {
  unfinished: get('recovery/types', {}, { recoverableTypes: list(text) }),
});
