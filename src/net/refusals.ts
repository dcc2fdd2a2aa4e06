/** Why the server lets somebody not in, by the error codes of its answers. */
export const refusals = {
  unknownAccount: -705,
  restricted: 1,
  maintenance: 2,
  /** His platform does not vouch for him, or no longer. */
  doubted: 3,
  /** This edition is not for him. */
  blocked: 4,
} as const;
