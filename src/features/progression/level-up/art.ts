import { at } from '../../../../assets/draw/svg.ts';
import { coin } from '../../../../assets/draw/treasure.ts';
import { goldStar } from '../../../../assets/draw/ui/meters.ts';
import { art, icon, symbolDrawing } from '../../../../assets/package.ts';

export default [
  art('LevelUp', {
    pictures: { star: symbolDrawing(320, () => goldStar(128, 134, 120)), 'max-bet': icon('slot-machine', 98) },
  }),
  art('CoinsVerticalLevelUp', {
    pictures: { coins: symbolDrawing(140, () => at(0, 0, 1, coin(76, 178, 62), coin(180, 178, 62), coin(128, 92, 78))) },
  }),
];
