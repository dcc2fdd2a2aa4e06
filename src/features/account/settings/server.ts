import { must, text } from '../../../runtime/record.ts';
import { post, server } from '../../../runtime/server.ts';

export const ClientLogsServer = server('stage_data:client_logs_server_path', {
  /** The reference is what the player tells the support. */
  upload: post('logs', { triggerAction: must(text), logs: text }, { reference: must(text) }),
});
