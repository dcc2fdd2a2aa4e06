/** What so many aces are worth. */

import { sum, wayAlong } from '../../../runtime/numbers.ts';
import type { AceChallengeState } from './api.ts';
import type { ChallengeConfig } from './server.ts';

type Rewards = AceChallengeState['rewards'];

export const reachedMilestones = (rewards: Rewards, aces: number): number => rewards.filter(({ cards }) => cards <= aces).length;

export function buildState({ milestoneConfiguration }: ChallengeConfig): AceChallengeState {
  const { totalCards, currentCards, milestones } = milestoneConfiguration;
  const rewards = milestones
    .map(({ spins, cardsRequired: cards, prizes }) => ({ spins, cards, rewardCoins: sum(prizes.map(({ prizeData }) => prizeData.amount)) }))
    .sort((a, b) => a.cards - b.cards);
  return {
    aceCardsTotalAmount: totalCards,
    aceCardsCurrentAmount: currentCards,
    rewards,
    aceChallengeCurrentMilestone: Math.min(reachedMilestones(rewards, currentCards) + 1, rewards.length),
  };
}

/** From 0 to 1. */
export const calculateAceChallengeProgress = ({ aceCardsCurrentAmount: aces, rewards }: AceChallengeState): number =>
  wayAlong(aces, rewards, ({ cards }) => cards);
