import { type BonusGameEntry, editions } from '../../api.ts';

export default [
  {
    types: [...editions('MultiplierExpress', '_mfe'), 'NonstopExpress'],
    assets: 'RoundExpress',
    load: () => import('./express.ts'),
  },
  { types: editions('HighStriker', '_mfe'), assets: 'RoundStriker', load: () => import('./striker.ts') },
  { types: editions('SummerFete', '_mfe'), assets: 'RoundFete', load: () => import('./fete.ts') },
] satisfies BonusGameEntry[];
