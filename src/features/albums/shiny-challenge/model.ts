/** What the challenge looks like: its skin, its rows, and what so many cards bring. */

import { sum } from '../../../runtime/numbers.ts';
import { checkMilestone, type MilestoneFlags } from '../glim-cards/kit/api.ts';
import type { MilestoneData } from './server.ts';

export interface ShinyChallengeSkin {
  readonly scene: string;
  readonly isMilestonesHeaderSupported: boolean;
  /** The way to more cards stays open when the time is over. */
  readonly showButtonAfterTimerExpire: boolean;
  readonly minimalAlbumId: number;
}
export const classicSkin: ShinyChallengeSkin = {
  scene: 'GlimCards/Shiny/Popups/Challenge/sceneShinyChallengePopup@.object',
  isMilestonesHeaderSupported: false,
  showButtonAfterTimerExpire: true,
  minimalAlbumId: 0,
};
const milestonesSkin: ShinyChallengeSkin = {
  scene: 'GlimCards/Shiny/Popups/ChallengeMilestones/sceneShinyChallengePopup@.object',
  isMilestonesHeaderSupported: true,
  showButtonAfterTimerExpire: false,
  minimalAlbumId: 24,
};
/** From that album on. */
const skins = [classicSkin, milestonesSkin];
export const skinOf = (shinyAlbumId: number): ShinyChallengeSkin =>
  skins.findLast(({ minimalAlbumId }) => minimalAlbumId <= shinyAlbumId) ?? classicSkin;

/** How many slots the longer rows take. Those between them take one less, like bricks. */
export const longestRow = { lying: 7, upright: 5 };
const capacityOf = (row: number, longest: number) => (row % 2 === 0 ? longest : longest - 1);
function rowsFor(slots: number, longest: number): number[] {
  const rows: number[] = [];
  for (let left = slots; left > 0; left -= rows.at(-1)!) rows.push(Math.min(left, capacityOf(rows.length, longest)));
  return rows;
}
export function rowOf(cardIndex: number, longest: number): number {
  let row = 0;
  for (let left = cardIndex; left >= capacityOf(row, longest); row++) left -= capacityOf(row, longest);
  return row;
}

/** For each row, the cards in its slots; slots of the challenge that are still free stay empty. */
export function slotsOf<T>(cards: readonly T[], requiredCount: number, longest: number): (T | undefined)[][] {
  const rows = rowsFor(Math.max(cards.length, requiredCount), longest);
  return rows.map((count, row) => {
    const first = sum(rows.slice(0, row));
    return Array.from({ length: count }, (_, i) => cards[first + i]);
  });
}

interface ShinyReward {
  readonly skuId: string;
  readonly packageId: string;
  readonly amount: number;
}
export interface ShinyMilestone extends MilestoneFlags {
  readonly id: number;
  readonly pointsRequired: number;
  readonly assetId: string;
  readonly rewards: readonly ShinyReward[];
}

/** What says nothing of itself is left out. */
export function buildRewards(rewards: MilestoneData['rewards'] | undefined): ShinyReward[] {
  if (!rewards) throw new TypeError('A milestone of the shiny challenge needs a list of rewards, which may be empty.');
  return rewards.flatMap(({ skuId, skuData }) => (skuData ? { skuId, packageId: skuData.packageId, amount: skuData.amount } : []));
}
export function buildMilestone(dto: MilestoneData | undefined, id: number, flags: MilestoneFlags): ShinyMilestone {
  checkMilestone(dto, id, flags);
  const { points, assetId, rewards } = dto!;
  return { ...flags, id, pointsRequired: points, assetId, rewards: buildRewards(rewards) };
}
