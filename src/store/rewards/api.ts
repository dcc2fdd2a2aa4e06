/** Reward items: what they are, how they look, and how the player gets them. */
export { SkuId } from '../../runtime/server/kinds.ts';
export * from './late.ts';
export { collectRewards, flyRewards, postProcess, showUnseenRewards } from './collect.ts';
export { BoosterRewards, CardRewards, PachinkoRewards } from './events.ts';
export { getAllowedSkuIds, rewardFilter } from './filters.ts';
export { faceOf, type RewardLook, rewardPicture, showReward, showRewards, type SkuOwner } from './icons.ts';
export { COMMA_SEPARATED_NUMBER_CAP, type RewardKind, rewardKind } from './kinds.ts';
export * from './sku.ts';
export { rewardCaption, rewardDescription } from './texts.ts';
