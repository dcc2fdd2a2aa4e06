/** What so many aces are worth. */

import { shareOf, sum } from '../../../runtime/numbers.ts';
import type { AceChallengeState } from './api.ts';
import type { ChallengeConfig } from './server.ts';

type Rewards = AceChallengeState['rewards'];

export const reachedMilestones = (rewards: Rewards, aces: number): number => rewards.filter(({ cards }) => cards <= aces).length;

export function buildState({ milestoneConfiguration }: ChallengeConfig): AceChallengeState {
  const { totalCards, currentCards, milestones } = milestoneConfiguration;
  const rewards = milestones.map(({ spins, cardsRequired: cards, prizes }) => ({
    spins,
    cards,
    rewardCoins: sum(prizes.map(({ prizeData }) => prizeData.amount)),
  }));
  return {
    aceCardsTotalAmount: totalCards,
    aceCardsCurrentAmount: currentCards,
    rewards,
    aceChallengeCurrentMilestone: Math.min(reachedMilestones(rewards, currentCards) + 1, rewards.length),
  };
}

/** From 0 to 1. Milestones stand at even distances, however many aces lie between them. */
export function calculateAceChallengeProgress({ aceCardsCurrentAmount: aces, rewards }: AceChallengeState): number {
  const reached = reachedMilestones(rewards, aces);
  const [from, next] = [rewards[reached - 1]?.cards ?? 0, rewards[reached]?.cards];
  const fraction = next === undefined ? 0 : (aces - from) / (next - from);
  return shareOf(reached + fraction, rewards.length);
}
