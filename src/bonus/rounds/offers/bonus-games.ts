/*
 * Ties the types of four offer rounds to their asset packages and to code that is imported only
 * when `load` is called.
 */
import { type BonusGameEntry, editions } from '../../api.ts';

export default [
  { types: [...editions('GenieOffer', '_mfe'), 'HastyGenieOffer'], assets: 'RoundGenie', load: () => import('./genie.ts') },
  { types: editions('DeepDive', '_mfe'), assets: 'RoundDive', load: () => import('./dive.ts') },
  { types: editions('PiggyLetters', '_mfe'), assets: 'RoundPiggies', load: () => import('./piggies.ts') },
  {
    types: editions('CoconutSmash', '_mfe', 'GlimQuest'),
    assets: 'RoundCoconuts',
    load: () => import('./coconuts.ts'),
    // Fetched separately from the round itself; no other entry here has popups.
    popups: () => import('./popups.ts'),
  },
] satisfies BonusGameEntry[];
