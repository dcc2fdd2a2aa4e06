import { type BonusGameEntry, editions } from '../../api.ts';

export default [
  { types: editions('CloverCoins', '_mfe'), assets: 'BonusClover', load: () => import('./heads-or-tails.ts') },
  { types: editions('TumblingPips', '_mfe'), assets: 'BonusPips', load: () => import('./dice.ts') },
  { types: ['CoronationBanners'], assets: 'BonusBanners', load: () => import('./mode-banners.ts') },
  { types: ['PastelBalloons'], assets: 'BonusBalloons', load: () => import('./mode-balloons.ts') },
  { types: ['SunOrMoon'], assets: 'BonusSunAndMoon', load: () => import('./choose-feature.ts') },
] satisfies BonusGameEntry[];
