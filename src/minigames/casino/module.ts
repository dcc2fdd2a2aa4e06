/*
 * Registers the casino's tables as features whose code comes through a dynamic import when the
 * loader runs. Two loaders, those of `casinoBonusBL` and `sicBoWrapper`, take a named export of
 * the shared index and hand it over as `default`.
 */
import { featureModule } from '../../framework/feature.ts';

/** When the table of a machine opens. */
export const casinoBonusBL = featureModule({
  name: 'CasinoBonusBL',
  flags: ['SIC_BO'],
  load: async () => ({ default: (await import('./index.ts')).casinoBonusBL }),
});
export const rouletteBonusView = featureModule({
  name: 'RouletteBonusView',
  flags: ['SIC_BO'],
  load: () => import('./roulette/index.ts'),
});
export const sicBoWrapper = featureModule({
  name: 'SicBoWrapper',
  flags: ['SIC_BO'],
  load: async () => ({ default: (await import('./index.ts')).sicBoWrapper }),
});
export const sicBo = featureModule({ name: 'SicBo', flags: ['SIC_BO'], load: () => import('./sic-bo/index.ts') });
export const baccarat = featureModule({ name: 'Baccarat', flags: [], load: () => import('./baccarat/index.ts') });
