/** Features whose items members give each other. The server uses the same names, or the short ones below. */
export const wallTradeFeatures = ['BlastPicks', 'PickABoom', 'SnakeDice', 'DoorsTickets', 'GlimCards'] as const;
export type WallTradeFeature = (typeof wallTradeFeatures)[number];

/** As analytics and some servers call them. */
export const tradeNames: Readonly<Record<WallTradeFeature, string>> = {
  BlastPicks: 'blast',
  PickABoom: 'pickaboom',
  SnakeDice: 'snl',
  DoorsTickets: 'doors',
  GlimCards: 'glimcards',
};

export const tradeFeatureOf = (name: string | undefined): WallTradeFeature | undefined =>
  wallTradeFeatures.find((one) => name === one || name === tradeNames[one]);
