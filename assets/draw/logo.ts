import { GOLD, label } from './letters.ts';
import { bevel, glint, shadow } from './light.ts';
import { ink, lin, path, type Svg } from './svg.ts';

const wave = 'M36 214C120 176 190 250 280 214S440 178 520 214S690 250 764 206C748 262 640 268 540 262S350 268 250 264S60 264 36 214z';

/** The game's name over a wave, on a field of 800 × 300. */
export const logo = (): Svg =>
  ink(wave, 16, { filter: shadow(8, 8, 0.55) }) +
  path(wave, { fill: lin(['#9af6ff', '#1f9af0', '#123a9c']), filter: bevel(4, '#0a2a7a') }) +
  label('GLIMMERBAY', 400, 112, 150, { fill: GOLD, arc: 1500, lineWidth: 24, rim: ['#ffffff', '#ffd0f4', '#ff5ac8'], drop: 8, max: 740 }) +
  label('SOCIAL CASINO', 400, 240, 36, { fill: ['#ffffff', '#d8f6ff'], spacing: 7, lineWidth: 8, line: '#0d2a7a', drop: 2 }) +
  glint(62, 118, 30) +
  glint(742, 92, 38) +
  glint(396, 34, 24);
