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
