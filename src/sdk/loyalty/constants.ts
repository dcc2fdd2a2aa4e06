const descriptions: Readonly<Record<number, string>> = {
  1: 'The loyalty server could not be reached.',
  2: 'The answer of the loyalty server cannot be read.',
  3: 'User id and session id are not set.',
  4: 'The loyalty data has not been loaded.',
  5: 'The partner programme is not open to this player.',
  6: 'The player has no account in the partner programme.',
  7: 'The partner programme has refused the request.',
  8: 'The loyalty server is under maintenance.',
};

export const ErrorCodes = {
  IO_ERROR: 1,
  JSON_MALFORMED: 2,
  APP_CREDENTIALS_NOT_SET: 3,
  KESTRUNE_DATA_MISSING: 4,
  PX_DISABLED: 5,
  PX_ACCOUNT_ID_NOT_FOUND: 6,
  PX_DATA_ERROR: 7,
  SERVER_MAINTENANCE: 8,
  getDescription: (code: number | undefined): string => descriptions[code ?? 0] ?? 'Unknown error.',
} as const;

/** From the lowest to the highest. A promotion can lift a player one above the highest that their server knows. */
export const StatusIds = {
  BRONZE: 1,
  SILVER: 2,
  GOLD: 3,
  PLATINUM: 4,
  DIAMOND: 5,
  ROYAL_DIAMOND: 6,
  ROYAL_DIAMOND_BOOSTED: 7,
  BLACK_DIAMOND: 7,
  BLACK_DIAMOND_BOOSTED: 8,
} as const;

export const PromotionType = {
  STATUS_BOOST: 'STATUS_BOOST',
  SP_MULTIPLIER: 'SP_MULTIPLIER',
  RC_MULTIPLIER: 'RC_MULTIPLIER',
  BOOSTED_BENEFITS: 'BENEFIT_BOOST',
  RC_FOR_PX_SIGN_IN: 'RC_FOR_PX_SIGN_IN',
  ALL: ['STATUS_BOOST', 'SP_MULTIPLIER', 'RC_MULTIPLIER', 'BENEFIT_BOOST'],
} as const;

/** Which earnings a multiplier covers. */
export const SPMultiplierPromotionType = { ALL: 'all', LEVEL_UP: 'level_up', PURCHASE: 'purchase' } as const;
