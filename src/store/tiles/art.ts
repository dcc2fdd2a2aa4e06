import { gemHeaps } from '../../../assets/draw/gem-heaps.ts';
import { at } from '../../../assets/draw/svg.ts';
import { heaps } from '../../../assets/draw/treasure.ts';
import { things } from '../../../assets/draw/ui/things.ts';
import { art, drawing, icon } from '../../../assets/package.ts';

const numbered = (name: string, all: readonly (() => string)[]) =>
  all.map((draw, i) => [`${name}-${i}`, drawing(256, 200, draw, { over: 24 })]);

export default art('PaymentPageOption', {
  pictures: {
    ...Object.fromEntries([...numbered('coins', heaps), ...numbered('gems', gemHeaps)]),
    gift: drawing(192, 192, () => at(0, 0, 1.5, things['gift']!()), { over: 16 }),
    bucks: icon('dollar-banknote', 64),
  },
});
