import { background } from '../draw/background.ts';
import type { Svg } from '../draw/svg.ts';
import type { Theme } from '../draw/theme.ts';
import { drawing, type Drawings } from '../package.ts';
import { themeOf } from './theme.ts';

/**
 * A machine's kind of world behind a feature, in two shapes; `landscape` of the look kit shows the one that fits the screen. `nearer` stands
 * before it, where panels would leave only pieces of a thing to see.
 */
export function landscape(
  name: string,
  world: Omit<Parameters<typeof themeOf>[0], 'frame'>,
  nearer: (theme: Theme, width: number, height: number) => Svg = () => '',
): Drawings {
  const theme = { ...themeOf({ ...world, frame: 'brass' }), calm: true };
  const seen = (width: number, height: number) =>
    drawing(width, height, () => background(theme, width, height) + nearer(theme, width, height), { over: 0, maxScale: 1 });
  return { [name]: seen(1600, 720), [`${name}-upright`]: seen(720, 1600) };
}
