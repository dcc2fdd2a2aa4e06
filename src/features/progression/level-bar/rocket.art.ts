import { background } from '../../../../assets/draw/background.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { at, type Svg } from '../../../../assets/draw/svg.ts';
import { themeOf } from '../../../../assets/faces/theme.ts';

/** A rocket over the clouds of its start, on a field of 256. */
export const rocket = (): Svg =>
  halo(120, 140, 120, '#ffb03a', 0.8, 60) +
  at(58, 172, 0.34, noto('cloud')) +
  at(-6, 176, 0.4, noto('cloud')) +
  at(22, -4, 0.9, noto('rocket')) +
  at(4, 20, 0.22, noto('ringed-planet')) +
  at(196, 176, 0.2, noto('glowing-star')) +
  glint(70, 70, 16);

export const sky = (width: number, height: number): Svg =>
  background(themeOf({ machine: 12, scenery: 'space', light: 'blue dusk', frame: 'bulbs' }), width, height);

/** 720 × 96, with room for words on its left. Narrow screens cut off its ends. */
export const banner = (): Svg =>
  sky(720, 96) +
  halo(552, 48, 110, '#ffc85a', 0.8, 60) +
  at(508, 5, 0.34, noto('rocket')) +
  at(454, 23, 0.2, noto('coin')) +
  at(602, 21, 0.21, noto('gem-stone'));
