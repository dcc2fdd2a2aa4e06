import type { Vector2D } from '../../../engine/nodes/values.ts';
import { tilesCount } from './theme.ts';

/** Where a tile lies on an oval track: evenly along it, from the upper left corner to the right. */
function onTrack(share: number, width: number, height: number): Vector2D {
  const radius = Math.min(width, height) / 2;
  const [across, down] = [width - 2 * radius, height - 2 * radius];
  const quarter = (Math.PI * radius) / 2;
  const corners = [
    { length: across, at: (part: number) => [-across / 2 + part * across, -down / 2 - radius] },
    { length: quarter, at: (part: number) => bend(part, 1, -1, false) },
    { length: down, at: (part: number) => [across / 2 + radius, -down / 2 + part * down] },
    { length: quarter, at: (part: number) => bend(part, 1, 1, true) },
    { length: across, at: (part: number) => [across / 2 - part * across, down / 2 + radius] },
    { length: quarter, at: (part: number) => bend(part, -1, 1, false) },
    { length: down, at: (part: number) => [-across / 2 - radius, down / 2 - part * down] },
    { length: quarter, at: (part: number) => bend(part, -1, -1, true) },
  ] as const;
  /** A quarter of a circle in one of the corners; `fromSide` where it leaves a side and not the upper or lower edge. */
  function bend(part: number, right: number, below: number, fromSide: boolean): readonly number[] {
    const angle = ((fromSide ? part : 1 - part) * Math.PI) / 2;
    return [right * (across / 2 + radius * Math.cos(angle)), below * (down / 2 + radius * Math.sin(angle))];
  }
  let way = (2 * (across + down) + 4 * quarter) * share;
  for (const { length, at } of corners) {
    if (way < length) {
      const [x, y] = at(way / length);
      return { x: Math.round(x!), y: Math.round(y!) };
    }
    way -= length;
  }
  return { x: 0, y: 0 };
}

/** Of so many tiles round the rink, where one of them stands. More than usual are smaller. */
export const tilePlace = (i: number, count: number = tilesCount) => {
  const scale = Math.min(1, tilesCount / count);
  return { ...onTrack(i / count, 656, 398), scale, upright: { ...onTrack(i / count, 490, 742), scale } };
};
