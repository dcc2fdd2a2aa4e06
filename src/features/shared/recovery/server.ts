import { list, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

/** All rewards and news wait for the answer. */
export const RecoveryServer = server('stage_data:recovery_service_path', {
  unfinished: get('recovery/types', {}, { recoverableTypes: list(text) }, { timeoutMs: 10_000 }),
});
