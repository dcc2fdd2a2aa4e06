/** What a tile can show beside its machine. Each is the id of a node in the tile's scene. */

/** On the corner; several take turns. */
export const ribbons = ['New', 'NewContent', 'VipPremium', 'reel_owners'] as const;

/** Medals of features and events that count on this machine; several take turns. */
export const medals = [
  'GameCrazeLogoPRAS',
  'SKUcrazeLogo',
  'GlimHeroesLogo',
  'SocialLiftLogo',
  'QuestLogo',
  'PrizeCrazeLogo',
  'MapCrazeLogo',
  'LavaLogo',
  'MegaPods',
  'FestivalChase',
  'AceLoot',
  'MountainChase',
  'Tournament',
  'MultiMarx',
  'GoldLoot',
  'goldLoot',
  'CardLoot',
  'CaptainGlimstar',
  'kingsChase',
  'mysteryLoot',
  'glimFair',
  'columbusLoot',
  'superChase',
  'blackLoot',
  'AceGlimCard',
  'AceGlimCardRight',
  'BakerySpecialIngredient',
  'BetBoosterIndication',
  'BetIndexIndicator',
  'SideBetIndication',
  'TrophiesIndication',
  'GlimClubPowerJackpotIndication',
  'GlimClubSpecialIndication',
  'GlimClubExclusiveGameIndication',
  'DevMode',
] as const;

/** Plaques with an amount. A tile shows the first that its machine has. */
export const jackpotLabels = [
  'DynamicJackpot',
  'RoyalCommunalJackpot',
  'WyxSocialJackpot',
  'TrillionaireLink',
  'CashLink',
  'LinkedJackpotIndication',
  'SuperJackpot',
] as const;

export type Medal = (typeof medals)[number];
export type JackpotLabel = (typeof jackpotLabels)[number];
export type Mark = (typeof ribbons)[number] | Medal | 'favorite' | 'gameCraze';
