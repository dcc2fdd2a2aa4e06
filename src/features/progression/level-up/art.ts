import { goldStar } from '../../../../assets/draw/ui/meters.ts';
import { art, icon, symbolDrawing } from '../../../../assets/package.ts';

export default art('LevelUp', {
  pictures: { star: symbolDrawing(320, () => goldStar(128, 134, 120)), 'max-bet': icon('slot-machine', 98) },
});
