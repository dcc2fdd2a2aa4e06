import { INK } from '../colours.ts';
import { box, oval, type Point, poly } from '../shapes.ts';
import { lin, line, path, type Svg } from '../svg.ts';

const fill = lin.bind(null, ['#ffffff', '#e6dcff']);
const shade = (d: string, width = 14) => line(d, INK, width, { opacity: 0.55, transform: 'translate(0 5)' });
/** A white shape with soft corners. */
const shape = (d: string, rule?: 'evenodd'): Svg =>
  shade(d) +
  path(d, { fill: fill(), stroke: '#fff', 'stroke-width': 5, 'stroke-linejoin': 'round', 'stroke-linecap': 'round', 'fill-rule': rule });
/** A white line. */
const stroke = (d: string, width = 17): Svg => shade(d) + line(d, '#fff', width);
const detail = (d: string, width = 6): Svg => line(d, '#6a3cc0', width);

const gear = poly(
  Array.from({ length: 8 }, (_, tooth) => tooth * 45).flatMap((middle) =>
    [
      [-13, 32],
      [-8, 44],
      [8, 44],
      [13, 32],
    ].map(([turn, r]): Point => {
      const angle = ((middle + turn!) * Math.PI) / 180;
      return [50 + r! * Math.cos(angle), 50 + r! * Math.sin(angle)];
    }),
  ),
);
const loudspeaker = 'M14 38H32L54 18V82L32 62H14z';

/** White marks for buttons, 100 × 100. */
export const marks = {
  settings: () => shape(gear + oval(50, 50, 13), 'evenodd'),
  close: () => stroke('M28 28L72 72M72 28L28 72', 16),
  'arrow-left': () => stroke('M62 20L32 50L62 80'),
  'arrow-right': () => stroke('M38 20L68 50L38 80'),
  plus: () => stroke('M50 24V76M24 50H76'),
  minus: () => stroke('M24 50H76'),
  check: () => stroke('M22 52L42 72L78 30'),
  home: () => shape('M50 16L88 48H76V82H58V60H42V82H24V48H12z'),
  menu: () => stroke('M20 28H80M20 50H80M20 72H80', 12),
  info: () => shape(oval(50, 24, 8) + box(42, 42, 16, 40, 5)),
  sound: () => shape(loudspeaker) + stroke('M66 36Q76 50 66 64M78 24Q96 50 78 76', 8),
  mute: () => shape(loudspeaker) + stroke('M66 40L86 60M86 40L66 60', 9),
  music: () => shape('M36 24L80 14V66A12 10 0 1 1 68 58V36L48 41V76A12 10 0 1 1 36 68z'),
  mail: () => shape(box(12, 24, 76, 54, 8)) + detail('M16 32L50 58L84 32'),
  card: () => shape(box(10, 22, 80, 56, 9)) + detail('M12 40H88', 10) + detail('M22 62H44'),
  friends: () => shape(`${oval(34, 34, 13)}M10 78C10 48 58 48 58 78z`) + shape(`${oval(66, 30, 14)}M42 80C40 46 92 46 92 80z`),
  person: () => shape(`${oval(50, 32, 18)}M16 86C16 46 84 46 84 86z`),
  trophy: () =>
    stroke('M28 26H14Q14 50 34 52M72 26H86Q86 50 66 52', 8) + shape('M28 14H72V36Q72 60 55 63V74H68V86H32V74H45V63Q28 60 28 36z'),
  crown: () => shape('M14 78L10 30L32 50L50 18L68 50L90 30L86 78z'),
  cherries: () => stroke('M34 60Q36 32 62 16Q60 40 68 54', 8) + shape(oval(30, 68, 17)) + shape(oval(70, 66, 17)),
  gift: () => stroke('M50 32Q22 30 30 16Q42 10 50 32Q58 10 70 16Q78 30 50 32', 7) + shape(box(12, 34, 76, 16, 4) + box(18, 56, 64, 30, 4)),
  leave: () => stroke('M56 16H20V84H56', 11) + stroke('M42 50H86M68 30L88 50L68 70', 11),
  chat: () => shape('M16 22H84Q90 22 90 28V62Q90 68 84 68H48L28 86V68H16Q10 68 10 62V28Q10 22 16 22z'),
  globe: () => stroke(oval(50, 50, 36), 7) + stroke('M14 50H86M50 14C28 32 28 68 50 86M50 14C72 32 72 68 50 86', 6),
  bell: () => shape('M50 14C70 14 76 32 76 50C76 62 80 66 86 72H14C20 66 24 62 24 50C24 32 30 14 50 14zM40 78H60A10 9 0 0 1 40 78z'),
  vibrate: () => shape(box(34, 16, 32, 68, 6)) + stroke('M20 34V66M80 34V66', 8),
  expand: () => stroke('M18 38V18H38M62 18H82V38M82 62V82H62M38 82H18V62', 13),
  bolt: () => shape('M58 8L22 56H46L40 92L78 40H54z'),
  help: () => stroke('M34 36C34 14 70 16 68 38C66 52 50 50 50 64', 12) + shape(oval(50, 83, 5)),
  pad: () =>
    shape('M26 32H74C94 32 94 80 78 76L66 64H34L22 76C6 80 6 32 26 32z') +
    detail('M32 42V58M24 50H40', 5) +
    path(oval(68, 46, 4) + oval(76, 54, 4), { fill: '#6a3cc0' }),
  /** Auto spin: an arrow that comes back to where it began. */
  repeat: () => stroke('M76 36A30 30 0 1 0 80 56', 12) + shape('M84 16L82 44L56 36z'),
};
