import { background } from '../../../assets/draw/background.ts';
import { at } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { themeOf } from '../../../assets/faces/theme.ts';
import { drawing, type Drawings } from '../../../assets/package.ts';

/**
 * The scenery of the machine that a game belongs to, as `world` lays it behind the game. Where things stand in many lines, the upper
 * ones would hang in the sky: `horizon: 'high'` looks down on more ground.
 */
export function worldOf(
  machine: number,
  scenery: Face['scenery'],
  light: Face['light'],
  { horizon = 'usual' }: { readonly horizon?: 'usual' | 'high' } = {},
): Drawings {
  const theme = themeOf({ machine, scenery, light, frame: 'brass' });
  const draw = (width: number, height: number) => {
    const whole = height * (horizon === 'high' ? 1.9 : 1);
    return drawing(width, height, () => at(0, height - whole, 1, background(theme, width, whole)), { over: 0, maxScale: 1 });
  };
  return { world: draw(1600, 720), 'world-upright': draw(720, 1600) };
}
