import type { Of } from '../../../runtime/record.ts';
import { type BonusFreeSpinsRewardData, type BonusGameStartData, freeSpinsReward, type Play, type Preview } from '../../api.ts';

type Preview = Of<typeof Preview>;
type Answer = Pick<Of<typeof Play>, 'combinations' | 'selectedItems'>;

const amountsOf = ({ combinations }: Pick<Answer, 'combinations'>) => combinations.map(({ rewards: [reward] }) => reward?.info.amount ?? 0);

interface ModeChoice {
  readonly state: 'FINISH';
  /** Nothing where no combination has won. */
  readonly reward: BonusFreeSpinsRewardData | undefined;
  readonly chosenItem: number;
  readonly combinations: number;
}

export const buildStartDto = (preview: Pick<Preview, 'combinations'>) => ({ state: 'START' as const, amounts: amountsOf(preview) });

/** The first combination that has won, with the win and the bet that the free spins begin with. */
export function modeByCombination(bonusGameData: BonusGameStartData, { combinations, selectedItems }: Answer): ModeChoice {
  const info = combinations.find(({ complete }) => complete)?.rewards[0]?.info;
  const reward =
    info &&
    freeSpinsReward({
      bonusGameData,
      freeSpins: info.amount,
      freeSpinMode: info.fsMode,
      initialFsWinAmount: info.initWinAmount,
      betValue: info.betValue,
      totalBetValue: info.totalBetValue || 0,
      bonusFsRewardType: 'ADD_FREE_SPINS',
    });
  return { state: 'FINISH', reward, chosenItem: selectedItems[0]?.itemId ?? -1, combinations: combinations.length };
}

/** The last combination that has won; its route says the mode. */
export function modeByRoute(bonusGameData: BonusGameStartData, answer: Answer) {
  const { combinations, selectedItems } = answer;
  const info = combinations.findLast(({ complete }) => complete)?.rewards[0]?.info;
  return {
    state: 'FINISH' as const,
    reward: info && freeSpinsReward({ bonusGameData, freeSpins: info.amount, freeSpinMode: Number(info.routeId) || 0 }),
    chosenItem: selectedItems.findLast(({ info: { selected } }) => selected)?.itemId ?? -1,
    combinations: combinations.length,
    amounts: amountsOf(answer),
    features: selectedItems.map(({ info: { feature } }) => feature),
  };
}
