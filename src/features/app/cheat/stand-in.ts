import { standIn } from '../../../stand-in/stand-in.ts';
import { CheatServer } from './server.ts';

export const cheatStandIn = standIn(CheatServer, {
  waiting: () => ({
    users: [
      { UserId: '12', UserName: 'Mara', Waiting: 40, BonusType: 'SPECIAL_BONUS', UserInSlotIds: [1, 11] },
      { UserId: '31', UserName: 'Tom', Waiting: 95, BonusType: 'MEGA_BONUS', UserInSlotIds: [585] },
    ],
  }),
});
