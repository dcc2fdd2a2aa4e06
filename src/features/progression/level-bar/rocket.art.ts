import { background } from '../../../../assets/draw/background.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { oval } from '../../../../assets/draw/shapes.ts';
import { at, each, path, type Svg } from '../../../../assets/draw/svg.ts';
import { themeOf } from '../../../../assets/faces/theme.ts';

/** A rocket over the clouds of its start, on a field of 256. */
export const rocket = (): Svg =>
  halo(120, 140, 120, '#ffb03a', 0.8, 60) +
  each(5, (i) => path(oval(34 + i * 24, 220 + (i % 2) * 10, 26 - (i % 3) * 4, 20), { fill: i % 2 ? '#ffffff' : '#ffe2b8' })) +
  at(22, -4, 0.9, noto('rocket')) +
  at(4, 20, 0.22, noto('ringed-planet')) +
  at(196, 176, 0.2, noto('glowing-star')) +
  glint(70, 70, 16);

export const sky = (width: number, height: number): Svg =>
  background(themeOf({ machine: 12, scenery: 'space', light: 'blue dusk', frame: 'bulbs' }), width, height);

/** 720 × 96, with room for words on its left. Upright its ends are cut off. */
export const banner = (): Svg =>
  sky(720, 96) +
  halo(566, 48, 110, '#ffc85a', 0.8, 60) +
  at(514, -8, 0.46, noto('rocket')) +
  at(452, 18, 0.26, noto('coin')) +
  at(622, 14, 0.24, noto('gem-stone'));
