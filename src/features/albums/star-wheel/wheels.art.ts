/** The wheels of both games, 600 wide, and the things that stand beside them. */

import { FRAME, type Metal, type Tones } from '../../../../assets/draw/colours.ts';
import { halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { star } from '../../../../assets/draw/shapes.ts';
import { at, lin, path, type Svg } from '../../../../assets/draw/svg.ts';
import { drawing, type Drawings } from '../../../../assets/package.ts';
import { beam, disc, hub, lamp, middle, pointer, rim } from '../../../bonus/look/wheel.art.ts';

export const silver: Metal = ['#ffffff', '#ccd6ea', '#7a88a8', '#38425e', '#e4ecf8'];
export const bronze: Metal = ['#ffe8b0', '#d89a4a', '#96581c', '#4c2408', '#e8b468'];
export const emerald: Metal = ['#e4ffd0', '#6ad88a', '#1c8a5c', '#0a3c34', '#9cf0b8'];

export interface WheelLook {
  /** Of the sectors, again and again. */
  readonly tones: readonly Tones[];
  readonly sectors?: number;
  readonly metal: Metal;
  readonly lamps: readonly string[];
  readonly knob: readonly [body: Tones, jewel: Tones];
  /** On the hub. */
  readonly sign: string;
}

/** A faint star near the rim of each sector. */
const onSector = (): Svg => path(star(middle, 52, 5, 15, 7), { fill: '#ffffff', opacity: 0.34 });

export const wheelPictures = ({ tones, sectors = 12, metal, lamps, knob, sign }: WheelLook, ending = ''): Drawings => ({
  [`disc${ending}`]: drawing(
    600,
    600,
    () =>
      disc(
        Array.from({ length: sectors }, (_, i) => tones[i % tones.length]!),
        { on: onSector },
      ),
    { over: 4, maxScale: 1.5 },
  ),
  [`rim${ending}`]: drawing(600, 600, () => rim(metal, sectors * 2, lamp(...lamps), 30), { over: 12, maxScale: 1.5 }),
  [`pointer${ending}`]: drawing(80, 110, () => pointer(...knob), { over: 8 }),
  [`hub${ending}`]: drawing(180, 180, () => hub(metal, knob[0]) + halo(90, 90, 60, '#ffffff', 0.5) + at(38, 36, 104 / 256, noto(sign)), {
    over: 14,
  }),
});
/** Light on one of so many sectors. */
export const beamPicture = (sectors: number): Drawings[string] => drawing(600, 600, () => beam(sectors), { over: 6, detail: 0.6 });

/** A star of gold, or of a colour of its own, that lies on a small cushion of light. */
export const bigStar = (tones: Tones | Metal = FRAME): Svg =>
  halo(70, 72, 68, tones[0], 0.6) +
  path(star(70, 74, 5, 62, 31), { fill: lin([...tones]), stroke: '#2b0a3d', 'stroke-width': 8, 'stroke-linejoin': 'round' }) +
  path(star(70, 76, 5, 34, 17), { fill: '#ffffff', opacity: 0.55 });
