import { segments } from '../../../runtime/server/flags.ts';
import { mustHave } from '../../../stand-in/flags.ts';
import { operators } from '../../../stand-in/operators.ts';
import { residents } from '../../../stand-in/residents.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { CheatServer } from './server.ts';

operators({ off: [segments.SCF] });

const waits = [
  { Waiting: 40, BonusType: 'SPECIAL_BONUS', UserInSlotIds: [1, 11] },
  { Waiting: 95, BonusType: 'MEGA_BONUS', UserInSlotIds: [585] },
];

export const cheatStandIn = standIn(CheatServer, {
  waiting(player) {
    mustHave(player, segments.SCF);
    return { users: waits.map((wait, i) => ({ UserId: String(residents[i]!.id), UserName: residents[i]!.name, ...wait })) };
  },
});
