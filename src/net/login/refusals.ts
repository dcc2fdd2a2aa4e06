import { isOutOfReach, Refused } from '../../runtime/server.ts';

/** Why the server lets somebody not in, by the error codes of its answers. */
export const refusals = {
  unknownAccount: -705,
  restricted: 1,
  maintenance: 2,
  /** Their platform does not vouch for them, or no longer. */
  doubted: 3,
  /** This edition is not for them. */
  blocked: 4,
} as const;

/** Such a refusal is about what was asked: the server is well, and lets others in. */
export const isAboutRequest = (error: unknown): error is Refused =>
  error instanceof Refused && !isOutOfReach(error) && error.code !== refusals.maintenance && error.code !== refusals.blocked;
