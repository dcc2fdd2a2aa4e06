import { noto } from '../../../../assets/draw/noto.ts';
import { at, turn } from '../../../../assets/draw/svg.ts';
import { art, icon, symbolDrawing } from '../../../../assets/package.ts';

const tilted = (x: number, y: number, scale: number, degrees: number, name: string) => at(x, y, scale, turn(degrees, 128, 128, noto(name)));

/** A heap of presents, tied with hearts. */
const presents = () =>
  tilted(6, 74, 0.56, -12, 'wrapped-gift') +
  tilted(112, 70, 0.54, 12, 'wrapped-gift') +
  tilted(58, 0, 0.58, 0, 'teddy-bear') +
  tilted(150, 4, 0.3, 18, 'two-hearts');
/** A crystal ball in which a question floats. */
const mystery = () =>
  at(8, 8, 0.94, noto('crystal-ball')) + at(92, 52, 0.28, noto('red-question-mark')) + tilted(168, 0, 0.3, 14, 'sparkles');

export default [
  art('GiftCoupon', {
    pictures: { presents: symbolDrawing(332, presents), cards: icon('joker', 180), sent: icon('incoming-envelope', 200) },
  }),
  art('Popups/FriendPickerPopup', { pictures: { mystery: symbolDrawing(332, mystery) } }),
];
