/*
 * Gathers four ready-made icons as the pictures of SidePanelTabs.
 */
import { art, icon } from '../../../../assets/package.ts';

export default art('SidePanelTabs', {
  pictures: { promo: icon('shopping-bags', 160), news: icon('newspaper', 96), heart: icon('red-heart', 64), new: icon('sparkles', 64) },
});
