/** Rewards that wait on the server: `await host.get(userBonuses).collect(bonusId)`. */
export { bonusDoor, bonusDoors, hasDoor } from './doors.ts';
export { playedBonus, playOf } from './played.ts';
export { type UserBonus, UserBonusSkuData } from './server.ts';
export { bonusSkuId, collectOnce, getBonusInfo, GiftUserBonuses, rewardsOf, userBonuses } from './user-bonuses.ts';
