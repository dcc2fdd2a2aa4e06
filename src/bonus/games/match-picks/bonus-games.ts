import { type BonusGameEntry, editions } from '../../api.ts';

const inClubs = (key: string) => editions(key, 'GlimClub', 'GlimQuest');

export default [
  {
    types: editions('ViaductLuggage', '_mfe'),
    assets: 'BonusLuggage',
    load: () => import('./luggage.ts'),
    popups: () => import('../../popups/usual.ts'),
  },
  { types: editions('Sorrelgate', '_mfe'), assets: 'PickBonus/Seam', load: () => import('./gems.ts') },
  { types: inClubs('Tavernell'), assets: 'BonusTavern', load: () => import('./jackpots-tavern.ts') },
  { types: inClubs('Vostrikan'), assets: 'BonusDolls', load: () => import('./jackpots-dolls.ts') },
  { types: inClubs('Morrowick'), assets: 'BonusCandles', load: () => import('./jackpots-candles.ts') },
  { types: inClubs('TempleMasks'), assets: 'BonusMasks', load: () => import('./jackpots-masks.ts') },
  { types: inClubs('HummingHive'), assets: 'BonusHive', load: () => import('./jackpots-hive.ts') },
  { types: inClubs('Fennelgrove'), assets: 'BonusAcorns', load: () => import('./jackpots-acorns.ts') },
  { types: editions('CannonQuayChests', '_mfe'), assets: 'BonusPirates', load: () => import('./pirates.ts') },
  { types: editions('JorvestalMilestone', 'GlimQuest'), assets: 'BonusAlpineBells', load: () => import('./wild-icon.ts') },
  { types: editions('Quillmoor', 'GlimQuest'), assets: 'GameFieldPickBonus_Quillmoor', load: () => import('./game-field.ts') },
] satisfies BonusGameEntry[];
