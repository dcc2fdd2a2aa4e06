import { anything, int, list, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

const WaitingUser = { UserId: text, UserName: text, Waiting: int, BonusType: text, UserInSlotIds: anything };

export const CheatServer = server('stage_data:cheat_service_path', { waiting: get('cheat/waiting', {}, { users: list(WaitingUser) }) });
