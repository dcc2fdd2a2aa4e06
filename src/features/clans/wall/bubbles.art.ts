import { shadow } from '../../../../assets/draw/light.ts';
import { flatNoto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { at, group, lin, path, type Svg } from '../../../../assets/draw/svg.ts';

const [width, height, tail] = [76, 66, 16];
const body = box(tail, 0, width - tail, height, 17);
const tip = `M${tail + 3} 14L0 26Q6 30 ${tail + 3} 36z`;

/** Paper with a tail that points at who speaks: others to the left, the player to the right. */
export const bubble = (light: string, dark: string, side: 'left' | 'right'): Svg =>
  group(
    { filter: shadow(3, 3, 0.4), ...(side === 'right' && { transform: `translate(${width} 0) scale(-1 1)` }) },
    path(tip, { fill: light }),
    path(body, { fill: lin([light, light, dark]) }),
  );
export const bubbleSize = [width, height] as const;
export const bubbleSlice = { left: [tail + 20, 40, 20, 20], right: [20, 40, tail + 20, 20] } as const;

/** A sticker is an icon on a rim of paper. */
export const sticker = (icon: string): Svg =>
  group(
    { filter: shadow(3, 4, 0.45) },
    path(box(8, 8, 240, 240, 96), { fill: '#ffffff', opacity: 0.16 }),
    at(32, 32, 1, flatNoto(icon, 192)),
  );
