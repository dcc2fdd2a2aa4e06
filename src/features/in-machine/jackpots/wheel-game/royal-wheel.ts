import { CommunalJackpotWheel } from '../royal/communal-wheel.ts';
import type { JackpotAndWheelGame, JackpotAndWheelWedge, jackpotStates } from './game.ts';

/** Where the wedge lies on a wheel of circles: its circle, and its place there. */
export function placeInCircles(circles: readonly number[], wedgeIndex: number): { readonly circleId: number; readonly wedgeId: number } {
  let [circleId, wedgeId] = [0, wedgeIndex];
  while (circleId < circles.length - 1 && wedgeId >= circles[circleId]!) wedgeId -= circles[circleId++]!;
  return { circleId, wedgeId };
}

const communalWedge = ({ wedgeType, jackpotIndex, coinReward }: JackpotAndWheelWedge) => ({
  type: wedgeType === 'REGULAR' ? 'BUNDLE' : wedgeType,
  wedgeType: 'BUNDLE',
  jackpotIndex,
  rewardAmount: coinReward,
});

function communalWheelOf({ circles, wedges, assetId }: Pick<JackpotAndWheelGame, 'circles' | 'wedges' | 'assetId'>): CommunalJackpotWheel {
  let next = 0;
  const inCircles = circles.map((count) => ({ wedges: wedges.slice(next, (next += count)).map(communalWedge) }));
  return new CommunalJackpotWheel(inCircles, assetId);
}

const names: Readonly<Partial<Record<string, (typeof jackpotStates)[number]>>> = {
  MINOR_JACKPOT: 'minor',
  MAJOR_JACKPOT: 'major',
  GRAND_JACKPOT: 'grand',
  ROYAL_JACKPOT: 'super',
};

/** The jackpot on which the royal wheel has stopped, if it is one. */
export function royalJackpotAt(game: JackpotAndWheelGame, wedgeIndex: number): (typeof jackpotStates)[number] | undefined {
  const { circleId, wedgeId } = placeInCircles(game.circles, wedgeIndex);
  return names[communalWheelOf(game).getWedgeType(circleId, wedgeId) ?? ''];
}
