import { common } from './packages/common.ts';
import type { Package } from './package.ts';
import { hallPackages } from './packages/hall.ts';
import { machinePackages } from './packages/machines.ts';
import { effects } from './sounds/effects.ts';
import { styles } from './styles.ts';

const fonts = {
  'Lilita One': '@fontsource/lilita-one/files/lilita-one-latin-400-normal',
  'Nunito 800': '@fontsource/nunito/files/nunito-latin-800-normal',
  'Nunito 900': '@fontsource/nunito/files/nunito-latin-900-normal',
};

/** Everything that players can download. */
export const packages: readonly Package[] = [
  { id: 'Common', type: 'static', pictures: common, fonts, styles, sounds: Object.keys(effects) },
  ...hallPackages,
  ...machinePackages,
];
