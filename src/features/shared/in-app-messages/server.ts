import { list, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';
import { InAppMessage } from './message.ts';

const Messages = { messages: list(InAppMessage) };

export const InAppServer = server('stage_data:user_messages_server_path', {
  /** All offers wait for the answer. */
  messages: get('messages', {}, Messages, { timeoutMs: 10_000 }),
});
export const MessagesAdded = message('inapp.added', Messages);
export const MessagesRemoved = message('inapp.removed', { ids: list(text) });
