import { byKey, int } from '../../runtime/record.ts';
import { featureState, own, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';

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
export const iconsByFeatureState = (spin: Spin): Readonly<Record<number, number>> => litIn(spin);

const bonusGameInfo = own('bonusGameInfo', { iconId: int });
export function lightBy(spin: Spin): Readonly<Record<number, number>> {
  const { iconId } = bonusGameInfo(spin);
  return iconId ? { [lamp]: iconId } : {};
}

/** With every free spin, one more of the ranks lights up as the treasure of the lantern. */
export const litRanks = feature({ play: {}, takes: [lamp] });
