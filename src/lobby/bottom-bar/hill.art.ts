import { FRAME, INK, lighter, PANEL } from '../../../assets/draw/colours.ts';
import { lin, line, path, type Svg } from '../../../assets/draw/svg.ts';

/** Rises by `rise` out of the lower bar and covers its edge. It stretches between its shoulders, 80 wide each or steeper. */
export function hill(width: number, rise: number, shoulder = 78): Svg {
  const foot = rise + 2;
  const [low, high] = [(shoulder * 44) / 78, (shoulder * 36) / 78];
  const edge = `M0 ${foot}C${low} ${foot} ${high} 4 ${shoulder} 4H${width - shoulder}C${width - high} 4 ${width - low} ${foot} ${width} ${foot}`;
  const [light] = PANEL;
  return (
    line(edge, INK, 9) +
    path(`${edge}V${foot + 8}H0z`, { fill: lin([lighter(light, 0.24), lighter(light, 0.08)]) }) +
    line(edge, lin([FRAME[0], FRAME[1], FRAME[2]]), 4)
  );
}
