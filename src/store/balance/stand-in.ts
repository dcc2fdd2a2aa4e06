import { UserScoreServer } from '../../runtime/wallet.ts';
import { statusOf } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';

export const scoresStandIn = standIn(UserScoreServer, { scores: statusOf });
