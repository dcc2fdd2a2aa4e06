import { keeps } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { RecoveryServer } from './server.ts';

/** A game that can be left in the middle stands here until it is over, as "PACHINKO:17". */
export const unfinishedOf = keeps('recovery', () => ({ recoverableTypes: [] as string[] }));

export const recoveryStandIn = standIn(RecoveryServer, { unfinished: unfinishedOf });
