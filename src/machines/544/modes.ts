import { own, type Spin } from '../../machine/answer.ts';
import { list, maybe, num, text } from '../../runtime/record.ts';

/** What three, four and five scatters bring: so many free spins, and by how much these count. */
interface FeatureMode {
  readonly key: string;
  readonly picture: string;
  readonly freeSpinsValue: readonly number[];
  readonly freeSpinsMultiplier: readonly number[];
  /** In this mode its charm lies on the reels in place of the lowest symbol. */
  readonly charm: number;
}
const lowest = 11;
export const featureModes: readonly FeatureMode[] = [
  { key: 'MOON', picture: 'moon', freeSpinsValue: [15, 20, 30], freeSpinsMultiplier: [1, 1, 2], charm: 14 },
  { key: 'BAT', picture: 'bat', freeSpinsValue: [8, 10, 15], freeSpinsMultiplier: [2, 2, 3], charm: 15 },
  { key: 'MIRROR', picture: 'mirror', freeSpinsValue: [5, 7, 10], freeSpinsMultiplier: [3, 3, 5], charm: 16 },
];

const featureModeState = own('featureModeState', maybe({ featureMode: text, freeSpinsValue: list(num), freeSpinsMultiplier: list(num) }));

/** The mode in which the machine plays; its index is -1 as long as the player has chosen none. */
export function modeOf(spin: Spin) {
  const { featureMode: currentMode, ...values } = featureModeState(spin) ?? {
    featureMode: '',
    freeSpinsValue: [],
    freeSpinsMultiplier: [],
  };
  return { currentMode, ...values, index: featureModes.findIndex(({ key }) => key === currentMode) };
}

export const charmsOf = (spin: Spin): Readonly<Record<number, number>> => {
  const mode = featureModes[modeOf(spin).index];
  return mode ? { [lowest]: mode.charm } : {};
};
