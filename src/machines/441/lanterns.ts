import { cells, featureState, keyOf, own, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { replaceIcon } from '../../machine/screen.ts';
import { cheer } from '../../machine/steps/win-lines.ts';
import { byKey, int } from '../../runtime/record.ts';

/** The lantern that the player takes along: the better its treasure, the fewer free spins. */
export const series = [
  { freeSpins: 6, treasure: 2 },
  { freeSpins: 7, treasure: 4 },
  { freeSpins: 8, treasure: 6 },
] as const;

/** What a rank becomes when it lights up, until the lantern says what it shines on. */
export const lamp = 13;

const litIn = featureState('ICON_REPLACEMENT', byKey(int));
/** By icon, which other one lies in its place from now on. */
export const iconsByFeatureState = (spin: Spin | undefined): Readonly<Record<number, number>> => litIn(spin);

const bonusGameInfo = own('bonusGameInfo', { iconId: int });
export function lightBy(spin: Spin): Readonly<Record<number, number>> {
  const { iconId } = bonusGameInfo(spin);
  return iconId ? { [lamp]: iconId } : {};
}

/** With every free spin, one more of the ranks lights up. From then on it lands as the treasure of the lantern. */
export const litRanks = feature({
  when: (spin) => spin.was === 'freeSpin' && spin.next === 'freeSpin',
  model: (spin: Spin) => {
    const before = iconsByFeatureState(spin.before);
    const fresh = Object.keys(iconsByFeatureState(spin)).filter((rank) => !(rank in before));
    return cells(spin, ...fresh.map(Number));
  },
  play: { afterWinLines: (found) => [found.map((cell) => replaceIcon(cell, lamp)), cheer(found.map(keyOf))] },
  takes: [lamp],
});
