import { tones } from '../../../assets/draw/colours.ts';
import { label } from '../../../assets/draw/letters.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { line, turn } from '../../../assets/draw/svg.ts';
import { art, icon, symbolDrawing } from '../../../assets/package.ts';

const outline = 'M30 72H226V106a22 22 0 0 0 0 44V184H30V150a22 22 0 0 0 0 -44z';
const ticket = (colour: 'gold' | 'red' | 'blue', angle: number) =>
  turn(
    angle,
    128,
    150,
    solid([{ d: outline, c: tones(colour) }], { line: 10 }),
    line('M176 82V174', '#ffffff', 4, { 'stroke-dasharray': '6 10' }),
    label('%', 112, 130, 92),
  );

export default art('StoreCoupons', {
  pictures: {
    ticket: symbolDrawing(64, () => ticket('gold', -16)),
    tickets: symbolDrawing(320, () => ticket('blue', -38) + ticket('red', -16) + ticket('gold', 8)),
    tag: icon('label'),
  },
});
