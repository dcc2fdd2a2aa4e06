/*
 * Draws the missions center's pictures from emoji; the hall's logo and the popup's hero share one
 * drawing, at sizes 128 and 332.
 */
import { noto } from '../../../../assets/draw/noto.ts';
import { at } from '../../../../assets/draw/svg.ts';
import { art, symbolDrawing } from '../../../../assets/package.ts';

/** A scroll of orders with a compass on it. */
const scrollOfOrders = () => at(0, 0, 1, noto('scroll')) + at(118, 112, 0.52, noto('compass'));

/**
 * The size belongs to symbolDrawing, so scrollOfOrders can serve both packages unchanged.
 */
export default [
  art('MissionsCenter/Panel', {
    pictures: { logo: symbolDrawing(128, scrollOfOrders), lookout: symbolDrawing(220, () => noto('telescope')) },
  }),
  art('MissionsCenter/Missions', { pictures: { hero: symbolDrawing(332, scrollOfOrders) } }),
];
