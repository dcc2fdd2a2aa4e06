import { changePlace, layOut } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Size } from '../../engine/nodes/values.ts';
import { sum } from '../../runtime/numbers.ts';
import { move, par, type Step } from '../../runtime/steps.ts';

const frame = 56; // units that the frame adds to a field's width and height

/** Where these fields stand from the middle of their room, and how large: in the rows and columns that make them largest. */
export function seatsFor(fields: readonly Size[], room: Size): { readonly x: number; readonly y: number; readonly scale: number }[] {
  const framed = fields.map(({ width, height }) => ({ width: width + frame, height: height + frame }));
  const rowsOf = (columns: number) =>
    Array.from({ length: Math.ceil(fields.length / columns) }, (_, row) => framed.slice(row * columns, (row + 1) * columns));
  const widthOf = (row: readonly Size[]) => sum(row.map(({ width }) => width));
  const heightOf = (row: readonly Size[]) => Math.max(...row.map(({ height }) => height));
  const heightOfAll = (rows: readonly (readonly Size[])[]) => sum(rows.map((row) => heightOf(row)));
  const scaleFor = (columns: number) => {
    const rows = rowsOf(columns);
    return Math.min(1, room.width / Math.max(...rows.map(widthOf)), room.height / heightOfAll(rows));
  };
  const columns = framed.reduce((best, _, i) => (scaleFor(i + 1) > scaleFor(best) ? i + 1 : best), 1);
  const [scale, rows] = [scaleFor(columns), rowsOf(columns)];
  return rows.flatMap((row, i) =>
    row.map(({ width }, place) => ({
      x: (widthOf(row.slice(0, place)) + (width - widthOf(row)) / 2) * scale,
      y: (heightOfAll(rows.slice(0, i)) + (heightOf(row) - heightOfAll(rows)) / 2) * scale,
      scale,
    })),
  );
}

/** Shows only the fields that play. One stands where the reels always do; several fill the screen, and the sides make room. */
export function seat(root: SceneNode, count: number, playing: readonly number[], ms: number): Step {
  const fields = root.find('fields')!;
  const isAlone = playing.length < 2;
  const nodeOf = (field: number) => fields.find(`seat_${field}`)!;
  const seatsIn = (id: string) => {
    const room = root.find(id)!;
    const [from, to] = [
      { x: 0, y: 0 },
      { x: room.width, y: room.height },
    ].map((corner) => fields.fromScreen(room.toScreen(corner)));
    return { room, from, to, seats: seatsFor(playing.map(nodeOf), { width: to!.x - from!.x, height: to!.y - from!.y }) };
  };
  const usual = seatsIn('fieldsRoom');
  const whole = seatsIn('fieldsWholeRoom');
  /** Upright, much larger symbols are worth more than the machine's name. */
  const takesAll = !isAlone && root.height > root.width && whole.seats[0]!.scale > 1.15 * usual.seats[0]!.scale;
  const { room, from, to, seats } = takesAll ? whole : usual;
  const name = root.find('nameOnReels');
  if (name) name.visible = !takesAll;
  // What lies on the reels lies on all that play, such as the counter on their lower edge.
  const reach = (at: 'x' | 'y', side: 'width' | 'height') =>
    2 * Math.max(...playing.map((field, i) => seats[i]![at] + (nodeOf(field)[side] * seats[i]!.scale) / 2));
  const height = reach('y', 'height');
  /** Low ones leave the heroes their place on an upright screen, and stand as deep as one alone. */
  const isBelowHeroes = isAlone || (root.height > root.width && height <= 1.1 * fields.height);
  const middle = {
    x: (from!.x + to!.x - fields.width) / 2,
    y: isBelowHeroes ? (fields.height - height) / 2 : (from!.y + to!.y - fields.height) / 2,
  };
  const box = isAlone ? { x: 0, y: 0, width: fields.width, height: fields.height } : { ...middle, width: reach('x', 'width'), height };
  const heroes = root.find('heroesAbove');
  if (heroes) {
    heroes.visible = isBelowHeroes;
    changePlace(heroes.find('heroesStand')!, 'upright', { margin: [0, 0, 0, isAlone ? 0 : height - fields.height] });
  }
  const onFields = root.find('onFields')!;
  const place = () => {
    onFields.place(fields.width / 2 + box.x, fields.height / 2 + box.y, box.width, box.height);
    layOut(onFields);
  };
  place();
  onFields.parent!.laidOut = place; // whatever is laid out anew later, such as the whole screen
  const sides = takesAll ? 'low' : room.width > room.height * 1.6 && !isAlone ? 'small' : 'large';
  const turn = (id: string, state: string) => {
    const node = root.find(id)!;
    node.state = state;
    if (!ms) node.settle();
  };
  for (const side of ['leftSide', 'rightSide']) turn(side, sides);
  turn('win', takesAll ? 'low' : 'high');
  const moves = Array.from({ length: count }, (_, field): Step => {
    const node = nodeOf(field);
    const seat = seats[playing.indexOf(field)];
    const isComing = node.hidden;
    node.hidden = !seat;
    if (!seat) return undefined;
    const { x, y, scale } = isAlone ? { x: 0, y: 0, scale: 1 } : { ...seat, x: seat.x + middle.x, y: seat.y + middle.y };
    // One that takes the place of another is seen from the first frame on, or there would be no reels for a moment.
    if (isComing) Object.assign(node, isAlone ? { x, y, scale: 0.94, alpha: 0.5 } : { x, y, scale: scale * 0.6, alpha: 0 });
    return move(node, { x, y, scale, alpha: 1 }, ms);
  });
  return par(...moves);
}
