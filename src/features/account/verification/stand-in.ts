/*
 * Plays the verification server with one count of inquiries per player.
 */
import { keeps } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { VerificationServer } from './server.ts';

const inquiriesOf = keeps('verification', () => ({ count: 0 }));

/** Whoever begins an inquiry passes it. */
export const verificationStandIn = standIn(VerificationServer, {
  state: (player) => ({ isNeeded: inquiriesOf(player).count === 0, type: 'HOSTED_INQUIRY' }),
  // The count rises before it is used, so the first inquiry ends in 1, and from then on the state
  // says that nothing is needed.
  begin: (player) => ({ inquiryId: `inq_${player.id}_${++inquiriesOf(player).count}` }),
});
