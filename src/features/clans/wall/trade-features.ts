/** Features whose items members give each other. The server uses the same names. */
export const wallTradeFeatures = ['BlastPicks', 'PickABoom', 'SnakeDice', 'DoorsTickets', 'GlimCards'] as const;
export type WallTradeFeature = (typeof wallTradeFeatures)[number];
