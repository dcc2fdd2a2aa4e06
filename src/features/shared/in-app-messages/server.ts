import { list, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';
import { InAppMessage } from './message.ts';

const Messages = { messages: list(InAppMessage) };

export const InAppServer = server('stage_data:user_messages_server_path', { messages: get('messages', {}, Messages) });
export const MessagesAdded = message('inapp.added', Messages);
export const MessagesRemoved = message('inapp.removed', { ids: list(text) });
