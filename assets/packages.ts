import { fonts } from './fonts.ts';
import { coinJar } from './packages/coin-jar.ts';
import { common } from './packages/common.ts';
import type { Package } from './package.ts';
import { hallPackages } from './packages/hall.ts';
import { machinePackages } from './packages/machines.ts';
import { effects } from './sounds/effects.ts';
import { styles } from './styles.ts';

/** Everything that players can download. */
export const packages: readonly Package[] = [
  { id: 'Common', type: 'static', pictures: common, fonts, styles, sounds: Object.keys(effects) },
  ...hallPackages,
  coinJar,
  ...machinePackages,
];
