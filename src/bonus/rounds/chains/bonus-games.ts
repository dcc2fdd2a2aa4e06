import { type BonusGameEntry, editions } from '../../api.ts';

export default [
  { types: editions('CrystalHoard', '_mfe'), assets: 'RoundCrystals', load: () => import('./crystals.ts') },
  { types: editions('FrogPond', '_mfe'), assets: 'RoundFrogs', load: () => import('./frogs.ts') },
] satisfies BonusGameEntry[];
