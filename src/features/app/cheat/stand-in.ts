import { segments } from '../../../runtime/server/flags.ts';
import { mustHave } from '../../../stand-in/flags.ts';
import { operators } from '../../../stand-in/operators.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { CheatServer } from './server.ts';

operators({ off: [segments.SCF] });

export const cheatStandIn = standIn(CheatServer, {
  waiting(player) {
    mustHave(player, segments.SCF);
    return {
      users: [
        { UserId: '12', UserName: 'Mara', Waiting: 40, BonusType: 'SPECIAL_BONUS', UserInSlotIds: [1, 11] },
        { UserId: '31', UserName: 'Tom', Waiting: 95, BonusType: 'MEGA_BONUS', UserInSlotIds: [585] },
      ],
    };
  },
});
