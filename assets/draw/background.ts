import type { Theme } from '../themes.ts';
import { darker } from './colours.ts';
import { candy } from './scenery/candy.ts';
import { castle } from './scenery/castle.ts';
import { cave } from './scenery/cave.ts';
import { city } from './scenery/city.ts';
import { desert } from './scenery/desert.ts';
import { ice } from './scenery/ice.ts';
import { jungle } from './scenery/jungle.ts';
import { meadow } from './scenery/meadow.ts';
import { ocean } from './scenery/ocean.ts';
import { stage } from './scenery/stage.ts';
import { box } from './shapes.ts';
import { lin, path, rad, type Svg, within } from './svg.ts';

const scenes = { candy, castle, cave, city, desert, ice, jungle, meadow, ocean, stage };

/** The theme's world at any size, its corners darker. `calm` lays a veil over it, so that what stands in front comes out. */
export function background(theme: Theme, width: number, height: number, calm = 0): Svg {
  const all = box(0, 0, width, height);
  const edge = darker(theme.near, 0.55);
  return within(
    all,
    path(all, { fill: lin(theme.sky) }),
    scenes[theme.scene](theme, width, height, theme.seed ?? 7),
    calm ? path(all, { fill: darker(theme.near, 0.5), opacity: calm }) : '',
    path(all, {
      fill: rad(
        [
          [edge, 0, 0],
          [edge, 0.6, 0],
          [edge, 1, 0.55],
        ],
        [0.5, 0.48, 0.78],
      ),
    }),
  );
}
