import { type BonusGameEntry, editions } from '../../api.ts';

export default [
  { types: editions('SlowSandsPyramid', '_mfe'), assets: 'BonusPyramid', load: () => import('./row-climb.ts') },
  { types: editions('LanternStairs', '_mfe'), assets: 'BonusShrine', load: () => import('./stairs.ts') },
  { types: editions('FireflyLanterns', '_mfe'), assets: 'BonusFireflies', load: () => import('./set-fill.ts') },
  { types: editions('TinselNuts', '_mfe'), assets: 'BonusNuts', load: () => import('./tries.ts'), popups: () => import('./popups.ts') },
  { types: editions('CountingEggs', '_mfe'), assets: 'BonusNests', load: () => import('./amount.ts') },
] satisfies BonusGameEntry[];
