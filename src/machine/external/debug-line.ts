import type { TextNode } from '../../engine/text/text-node.ts';
import type { Statistics } from './container.ts';

/** Short enough for a line: with a decimal, or whole. */
const smartFormat = (value: number, hasDecimal: boolean): string => (hasDecimal ? value.toFixed(1) : String(Math.round(value)));

/** `Sharable: Batches: 04 FPS:060.0 UT:01  RT:02  Triangles:512` */
function debugLineOf({ batches, framesPerSecond, updateTime, renderTime, triangles }: Statistics): string {
  const [b, u, r] = [batches, updateTime, renderTime].map((value) => smartFormat(value, false).padStart(2, '0'));
  const f = smartFormat(framesPerSecond, true).padStart(5, '0');
  const t = smartFormat(Math.trunc(triangles), false).padStart(3, '0');
  return `Sharable: Batches: ${b} FPS:${f} UT:${u}  RT:${r}  Triangles:${t}`;
}

/** Keeps what it says while the machine has nothing to tell. */
export function updateDebugLine(line: Pick<TextNode, 'text'>, statistics: Statistics | undefined): void {
  if (statistics) line.text = debugLineOf(statistics);
}
