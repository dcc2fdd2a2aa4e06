/*
 * Plays the referral server, with a code worked out from the player's id so that it stays the
 * same.
 */
import { standIn } from '../../../stand-in/stand-in.ts';
import { ReferralServer } from './server.ts';

/**
 * Id 1 gives 1007919, which is `llpr` in base 36. The added million keeps codes at four characters
 * or more.
 */
export const referralStandIn = standIn(ReferralServer, { invitation: ({ id }) => ({ code: (id * 7919 + 1_000_000).toString(36) }) });
