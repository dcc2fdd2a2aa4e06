/** The flap that the pegs of a turning wheel push aside. */

import { clamp } from '../../../runtime/numbers.ts';

/** Degrees between two pegs. */
const sector = 30;
const furthest = -28;

/** Where the ticker hangs after one more update. A peg pushes it, the further the longer the `step`; between two it springs back. */
export function tickerAngle(now: number, wheelAngle: number, step: number): number {
  const toMiddle = sector / 2 - (wheelAngle % sector);
  const isAtPeg = toMiddle <= 3.5 || sector - Math.abs(toMiddle) <= 5;
  return clamp(now + (isAtPeg ? -10 * step : 18), furthest, 0);
}

/** Counted clockwise: the one under the pointer at the wheel's top. */
export function convertAnglesToSector(wheelAngle: number, sectors: number): number {
  const turned = Math.round((-wheelAngle * sectors) / 360) % sectors;
  return (turned + sectors) % sectors;
}
