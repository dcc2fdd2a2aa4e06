import { type BonusGameEntry, editions } from '../../api.ts';

const inClubs = (key: string) => editions(key, 'GlimClub', 'GlimQuest');

const popups = () => import('./jackpot-popups.ts');

export default [
  {
    types: editions('ViaductLuggage', '_mfe'),
    assets: 'BonusLuggage',
    load: () => import('./luggage.ts'),
    popups: () => import('./luggage-popups.ts'),
  },
  { types: editions('Sorrelgate', '_mfe'), assets: 'PickBonus/Seam', load: () => import('./gems.ts') },
  { types: inClubs('Tavernell'), assets: 'BonusTavern', load: () => import('./jackpots-tavern.ts'), popups },
  { types: inClubs('Vostrikan'), assets: 'BonusDolls', load: () => import('./jackpots-dolls.ts'), popups },
  { types: inClubs('Morrowick'), assets: 'BonusCandles', load: () => import('./jackpots-candles.ts'), popups },
  { types: inClubs('TempleMasks'), assets: 'BonusMasks', load: () => import('./jackpots-masks.ts'), popups },
  { types: inClubs('HummingHive'), assets: 'BonusHive', load: () => import('./jackpots-hive.ts'), popups },
  { types: inClubs('Fennelgrove'), assets: 'BonusAcorns', load: () => import('./jackpots-acorns.ts'), popups },
  { types: editions('CannonQuayChests', '_mfe'), assets: 'BonusPirates', load: () => import('./pirates.ts') },
  { types: [...editions('OstrevanMilestone', 'GlimQuest'), 'HalvorineMaas'], assets: 'BonusCarnival', load: () => import('./wild-act.ts') },
  { types: editions('JorvestalMilestone', 'GlimQuest'), assets: 'BonusAlpineBells', load: () => import('./wild-icon.ts') },
  { types: editions('Quillmoor', 'GlimQuest'), assets: 'GameFieldPickBonus_Quillmoor', load: () => import('./game-field.ts') },
  { types: editions('LobsterJettyPots', 'GlimQuest'), assets: 'BonusLobsters', load: () => import('./jackpots-lobsters.ts'), popups },
] satisfies BonusGameEntry[];
