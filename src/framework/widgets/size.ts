/** Units of a widget's tile beside the reels, across and down. */
export const widgetSize = [116, 132] as const;
