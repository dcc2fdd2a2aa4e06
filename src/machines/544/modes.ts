import { own, type Sent, type Spin } from '../../machine/answer.ts';
import { offeredIn } from '../../machine/kit/offered.ts';
import { anything, int, list, maybe, num, reader, text } from '../../runtime/record.ts';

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

const modeState = reader(maybe({ featureMode: text, freeSpinsValue: list(num), freeSpinsMultiplier: list(num) }));
const featureModeState = own('featureModeState', anything);

/** The mode in which the machine plays. Its index is -1 as long as the player has chosen none, or where only the server knows it. */
export function modeOf(spin: Spin | undefined) {
  const { featureMode: currentMode = '', freeSpinsValue = [], freeSpinsMultiplier = [] } = modeState(featureModeState(spin)) ?? {};
  return { currentMode, freeSpinsValue, freeSpinsMultiplier, index: featureModes.findIndex(({ key }) => key === currentMode) };
}

/** The server has taken the player's choice: it tells the mode itself, or else the chosen one counts. */
export function inMode(spin: Spin, answer: Sent, chosen: number): Spin {
  const offered = offeredIn(spin).slice(chosen, chosen + 1);
  const usual = {
    featureMode: featureModes[chosen]!.key,
    freeSpinsValue: offered.map(({ freeSpins }) => freeSpins),
    freeSpinsMultiplier: offered.map(({ multiplier }) => multiplier),
  };
  const told = reader({ featureModeState: anything })(answer['machine'] ?? answer).featureModeState;
  return { ...spin, part: { ...spin.part, featureModeState: told ?? usual } };
}

const winFreeSpinsMultiplier = own('winFreeSpinsMultiplier', int);

/** By how much the lines of a series count, follows from how many free spins were won. More of them never make it count less. */
function seriesMultiplier(spin: Spin): number {
  const { freeSpinsValue, freeSpinsMultiplier } = modeOf(spin);
  const running = spin.was === 'freeSpin' ? winFreeSpinsMultiplier(spin.before) : 0;
  const won = freeSpinsValue.indexOf(spin.freeSpins.won || (running ? -1 : spin.freeSpins.total));
  return Math.max(running, freeSpinsMultiplier[won] ?? (running ? 0 : (freeSpinsMultiplier[0] ?? 0)));
}

/** For servers that leave it out. */
export const withSeriesMultiplier = (spin: Spin): Partial<Spin> =>
  winFreeSpinsMultiplier(spin) || (spin.was !== 'freeSpin' && spin.next !== 'freeSpin')
    ? {}
    : { part: { ...spin.part, winFreeSpinsMultiplier: seriesMultiplier(spin) } };

export const charmsOf = (spin: Spin): Readonly<Record<number, number>> => {
  const mode = featureModes[modeOf(spin).index];
  return mode ? { [lowest]: mode.charm } : {};
};
