/** The VIP chat's SDK, version 0.2.1: all that a page around it finds in `vipChatSdk`. */

import { LogLevel } from '../shared/forwarded-log.ts';
import * as errors from './errors.ts';
import { UnreadMessagesState } from './options.ts';
import { VipChatService } from './service.ts';

export const vipChatSdk = { ...errors, LogLevel, UnreadMessagesState, VipChatService };

Object.assign(globalThis, { vipChatSdk });
