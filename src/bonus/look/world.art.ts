import { background } from '../../../assets/draw/background.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { themeOf } from '../../../assets/faces/theme.ts';
import { drawing, type Drawings } from '../../../assets/package.ts';

/** The scenery of the machine that a game belongs to, as `world` lays it behind the game. */
export function worldOf(machine: number, scenery: Face['scenery'], light: Face['light']): Drawings {
  const theme = themeOf({ machine, scenery, light, frame: 'brass' });
  const draw = (width: number, height: number) => drawing(width, height, () => background(theme, width, height), { over: 0, maxScale: 1 });
  return { world: draw(1600, 720), 'world-upright': draw(720, 1600) };
}
