import { scene } from '../../engine/scenes/source.ts';
import { lastOffer } from '../../framework/look/sale.ts';

export default scene(
  'MegaBonus/AreYouSure/scenePopup@.object',
  lastOffer('pink', 'golden_sure_title', 'golden_sure_line', 'golden_sure_leave'),
);
