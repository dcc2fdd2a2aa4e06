import { sceneries } from '../draw/background.ts';
import { lighter, mix } from '../draw/colours.ts';
import { frames } from '../draw/frames.ts';
import { lit } from '../draw/scenery/land.ts';
import type { Theme } from '../draw/theme.ts';
import type { Face } from './face.ts';
import { lights } from './lights.ts';

/** All colours of a machine: the ground of its scenery in its light, and the metal of its frame. */
export function themeOf({
  machine,
  scenery,
  light: lightName,
  frame,
  colours,
}: Pick<Face, 'machine' | 'scenery' | 'light' | 'frame' | 'colours'>): Theme {
  const light = { ...lights[lightName], ...colours };
  const [far, mid, near] = sceneries[scenery].ground(light);
  return {
    scenery,
    seed: machine,
    far: lit(light, far, 0.45),
    mid: lit(light, mid, 0.15),
    near: lit(light, near),
    frame: frames[frame].metal,
    reel: [lighter(light.glow, 0.92), lighter(mix(light.glow, light.panel[0], 0.25), 0.62)],
    ...light,
  };
}
