import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Size } from '../../engine/nodes/values.ts';
import { move, par, type Step } from '../../runtime/steps.ts';

const frame = 56; // units that the frame adds to a field's width and height

/** Where so many fields stand from the middle of their room, and how large: in the rows and columns that make them largest. */
export function seatsFor(count: number, field: Size, room: Size): { readonly x: number; readonly y: number; readonly scale: number }[] {
  const [width, height] = [field.width + frame, field.height + frame];
  const scaleFor = (columns: number) => Math.min(1, room.width / (columns * width), room.height / (Math.ceil(count / columns) * height));
  const seats = Array.from({ length: count }, (_, i) => i);
  const columns = seats.reduce((best, i) => (scaleFor(i + 1) > scaleFor(best) ? i + 1 : best), 1);
  const [scale, rows] = [scaleFor(columns), Math.ceil(count / columns)];
  return seats.map((i) => {
    const row = Math.floor(i / columns);
    const inRow = Math.min(columns, count - row * columns);
    return { x: ((i % columns) + 0.5 - inRow / 2) * width * scale, y: (row + 0.5 - rows / 2) * height * scale, scale };
  });
}

/** Shows only the fields that play. One stands where the reels always do; several fill the screen, and the sides make room. */
export function seat(root: SceneNode, count: number, playing: readonly number[], ms: number): Step {
  const [fields, room] = [root.find('fields')!, root.find('fieldsRoom')!];
  const [from, to] = [{ x: 0, y: 0 }, { x: room.width, y: room.height }].map((corner) => fields.fromScreen(room.toScreen(corner))); // prettier-ignore
  const middle = { x: (from!.x + to!.x - fields.width) / 2, y: (from!.y + to!.y - fields.height) / 2 };
  const seats = seatsFor(playing.length, fields, { width: to!.x - from!.x, height: to!.y - from!.y });
  const isAlone = playing.length < 2;
  const sides = room.width > room.height * 1.6 && !isAlone ? 'small' : 'large';
  for (const side of ['leftSide', 'rightSide']) root.find(side)!.state = sides;
  const moves = Array.from({ length: count }, (_, field): Step => {
    const node = fields.find(`seat_${field}`)!;
    const seat = seats[playing.indexOf(field)];
    const isComing = node.hidden;
    node.hidden = !seat;
    if (!seat) return undefined;
    const { x, y, scale } = isAlone ? { x: 0, y: 0, scale: 1 } : { ...seat, x: seat.x + middle.x, y: seat.y + middle.y };
    if (isComing) Object.assign(node, { x, y, scale: scale * 0.6, alpha: 0 });
    return move(node, { x, y, scale, alpha: 1 }, ms);
  });
  return par(...moves);
}
