/** The operators' pictures for the podiums of a run, and for its other screens. */
export const milestoneAssetKey = (configId: string): string => `level_rush_rally_${configId}`;
export const milestoneIconAssetName = (index: number): string => `milestone_icon_${index}`;
export const faceliftAssetKey = (configId: string): string => `lrr_facelift_${configId}`;
export const timesUpAssetName = 'tooltip_image_TIMES_UP';
/** What they have decided about the race's promo. */
export const faceliftSettings = { assetId: 'lrr_facelift_settings', name: 'settings' } as const;
