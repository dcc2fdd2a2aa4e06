import { background } from '../../../assets/draw/background.ts';
import { bar, panel } from '../../../assets/draw/ui/surfaces.ts';
import { themeOf } from '../../../assets/faces/theme.ts';
import { art, drawing } from '../../../assets/package.ts';

/** Our panels round machines from outside, whatever these look like. */
const theme = themeOf({ machine: 1, scenery: 'ocean', light: 'indigo night', frame: 'bulbs' });

export default art('Sharable', {
  pictures: {
    ground: drawing(1600, 720, () => background(theme, 1600, 720), { over: 0, maxScale: 1 }),
    bar: drawing(24, 102, () => bar(24, 102, theme, 'above'), { slice: [4, 12, 4, 12] }),
    'bar-top': drawing(24, 70, () => bar(24, 70, theme), { slice: [4, 0, 4, 0] }),
    panel: drawing(112, 112, () => panel(112, 112, theme), { slice: [40, 40, 40, 40] }),
  },
});
