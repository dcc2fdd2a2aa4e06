import { int, must } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

export const VipChatServer = server('stage_data:vip_chat_service_path', {
  info: get('info', {}, { unread: must({ messagesCount: int }) }),
});
