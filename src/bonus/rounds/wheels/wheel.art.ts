import { lighter, type Metal, type Tones } from '../../../../assets/draw/colours.ts';
import { at, lin, line, path, type Svg } from '../../../../assets/draw/svg.ts';
import { drawEach, drawing, type Drawings } from '../../../../assets/package.ts';
import { beam, middle, pointer, rim, sector } from '../../look/wheel.art.ts';

const widthOf = (count: number) => Math.ceil(2 * 282 * Math.sin(Math.PI / count));
/** One sector of a wheel, its tip at the lower edge. */
const cut = (count: number, draw: Svg) => at(widthOf(count) / 2 - middle, 282 - middle, 1, draw);
const slice = (count: number, [light, full, dark]: Tones): Svg =>
  cut(
    count,
    path(sector(count), { fill: lin([lighter(full, 0.12), full, dark]) }) +
      path(sector(count, 282, 262), { fill: light, opacity: 0.5 }) +
      line(sector(count), '#ffe9a0', 4),
  );

interface WheelLook {
  readonly sectors: number;
  readonly tones: Readonly<Record<string, Tones>>;
  readonly metal: Metal;
  readonly knob: readonly [body: Tones, jewel: Tones];
  readonly onRim?: Parameters<typeof rim>[2];
}
/** What `sectorWheel` shows. */
export const wheelPictures = ({ sectors, tones, metal, knob, onRim }: WheelLook): Drawings => ({
  ...drawEach(tones, 'sector-', (each) => drawing(widthOf(sectors), 282, () => slice(sectors, each), { over: 2, maxScale: 1.5 })),
  beam: drawing(widthOf(sectors), 282, () => cut(sectors, beam(sectors)), { over: 6, maxScale: 1 }),
  rim: drawing(600, 600, () => rim(metal, onRim ? sectors * 2 : 0, onRim), { over: 10, maxScale: 1.5 }),
  pointer: drawing(80, 110, () => pointer(...knob), { over: 8 }),
});
