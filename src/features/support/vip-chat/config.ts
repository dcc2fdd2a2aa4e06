import { text } from '../../../runtime/record.ts';
import { config } from '../../../runtime/settings.ts';

/** Where the chat's page and its service are. */
export const VipChatConfig = config({ VIP_CHAT_URL: text, VIP_CHAT_API_URL: text });

/** Between two looks for unread messages. */
export const unreadMs = 60_000;
