/** Milliseconds. */
export const GachaAnimationSettings = {
  idleStartDelay: 500,
  itemIdleStartDelay: 200,
  itemAppearenceDuration: 400,
  itemDisappearenceDuration: 400,
  showItemWinDuration: 500,
  showItemDimmedDuration: 300,
  updateRewardsDuration: 400,
  hideElementsDuration: 600,
  disappearItemsDelay: 1000,
  restoreDelay: 600,
  summaryClosePopupAnimationDelay: 900,
} as const;
