import { FRAME, INK, lighter, PANEL } from '../../../assets/draw/colours.ts';
import { lin, line, path, type Svg } from '../../../assets/draw/svg.ts';

/** Rises by `rise` out of the lower bar and covers its edge. It stretches between its shoulders, 80 wide each. */
export function hill(width: number, rise: number): Svg {
  const foot = rise + 2;
  const edge = `M0 ${foot}C44 ${foot} 36 4 78 4H${width - 78}C${width - 36} 4 ${width - 44} ${foot} ${width} ${foot}`;
  const [light] = PANEL;
  return (
    line(edge, INK, 9) +
    path(`${edge}V${foot + 8}H0z`, { fill: lin([lighter(light, 0.24), lighter(light, 0.08)]) }) +
    line(edge, lin([FRAME[0], FRAME[1], FRAME[2]]), 4)
  );
}
