/** The rooms of the house, and where each piece of furniture stands in them. */

import type { Size } from '../../../engine/nodes/values.ts';
import type { Theme } from '../../../framework/look/theme.ts';
import type { ParallaxLayoutConfig } from '../../../framework/views/parallax.ts';

export const house: Theme = { light: '#f0a04c', dark: '#7a2c3c', accent: '#1c9ca8', glow: '#fff0c0' };
export const key = 'Scapes/Widget/key';

/** As it is built, and as it can become. */
export const finishes = [1, 2, 3] as const;
export type Finish = (typeof finishes)[number];

type Box = readonly [x: number, y: number, width: number, height: number];
type Boxes = Readonly<Record<string, Box>>;
interface Room {
  readonly name: string;
  readonly items: Boxes;
  readonly close: Boxes;
  readonly narrow: Boxes;
}

/**
 * In the order in which they are built. `close` is for screens that see only the middle of the room, and `narrow` keeps high pieces
 * out from behind the boards of a tablet.
 */
export const rooms = [
  {
    name: 'parlour',
    items: {
      fireplace: [760, 186, 300, 350],
      rug: [520, 548, 700, 140],
      sofa: [330, 370, 430, 240],
      lamp: [1110, 214, 150, 380],
      piano: [1270, 300, 390, 310],
    },
    close: {
      fireplace: [656, 264, 234, 272],
      rug: [607, 566, 546, 109],
      sofa: [490, 528, 306, 171],
      lamp: [894, 250, 116, 294],
      piano: [1010, 440, 262, 209],
    },
    narrow: {},
  },
  {
    name: 'bedroom',
    items: {
      bed: [590, 320, 520, 300],
      wardrobe: [300, 236, 233, 354],
      chandelier: [700, 0, 300, 330],
      mirror: [1130, 236, 200, 350],
      armchair: [1290, 370, 240, 250],
    },
    close: {
      bed: [686, 440, 410, 237],
      wardrobe: [484, 250, 196, 298],
      chandelier: [760, 0, 264, 290],
      mirror: [1106, 302, 140, 245],
      armchair: [1112, 536, 160, 167],
    },
    narrow: { wardrobe: [284, 250, 224, 340], chandelier: [716, 122, 208, 229] },
  },
  {
    name: 'terrace',
    items: {
      fountain: [730, 270, 320, 330],
      palms: [1110, 190, 230, 400],
      swing: [340, 290, 380, 310],
      telescope: [1440, 310, 200, 290],
      lanterns: [420, 100, 940, 170],
    },
    close: {
      fountain: [754, 400, 236, 243],
      palms: [986, 318, 152, 264],
      swing: [484, 380, 266, 217],
      telescope: [1130, 446, 142, 206],
      lanterns: [470, 130, 820, 148],
    },
    narrow: { palms: [1010, 274, 182, 316], lanterns: [664, 130, 850, 154] },
  },
] as const satisfies readonly Room[];

export type RoomName = (typeof rooms)[number]['name'];
/** A house that has more rooms than we have drawn begins again with the first. */
export const roomAt = (index: number): (typeof rooms)[number] => rooms[((index % rooms.length) + rooms.length) % rooms.length]!;
export const itemsOf = (index: number): readonly string[] => Object.keys(roomAt(index).items);
export const itemAt = (room: number, mission: number): string => itemsOf(room)[mission % itemsOf(room).length]!;
export const itemPicture = (room: number, mission: number, finish: Finish): string =>
  `Scapes/Rooms/${roomAt(room).name}/${itemAt(room, mission)}-${finish}`;

/** Upright, the room is open like a doll's house: under its roof, and above buttons, if there are any, and the other rooms. */
export const roofEnd = 344;
export const roomEnd = { usual: 568, free: 422 } as const;

export const roomSize = { width: 1760, height: 720 } as const;
/** What lies outside the windows is further away, and moves less. */
export const viewWidth = 1690;

const floor = 600;
/** All furniture of a room, in as much of its middle as is seen. */
function furnitureIn(index: number, seen: number): readonly Box[] {
  const { items, close, narrow }: Room = roomAt(index);
  const isClose = seen < 1100;
  const boxes = Object.values(isClose ? close : items);
  const [left, right] = [Math.min(...boxes.map(([x]) => x)), Math.max(...boxes.map(([x, , width]) => x + width))];
  const middle = roomSize.width / 2;
  if (Math.max(middle - left, right - middle) <= seen / 2) return boxes;
  const scale = Math.min(1, (seen - 32) / (right - left));
  const fitted = ([x, y, width, height]: Box): Box => [
    middle + (x - (left + right) / 2) * scale,
    y && floor + (y - floor) * scale, // what hangs from the ceiling stays there
    width * scale,
    height * scale,
  ];
  return Object.keys(items).map((name, i) => (isClose ? undefined : narrow[name]) ?? fitted(boxes[i]!));
}

/** A season may ask for more pieces than we have drawn places for: the others stand side by side in front. */
function boxesOf(index: number, count: number, seen: number): Box[] {
  const drawn = furnitureIn(index, seen);
  const [from, share] = [60, (roomSize.width - 120) / Math.max(1, count - drawn.length)];
  const width = Math.min(240, share);
  return Array.from({ length: count }, (_, i): Box => drawn[i] ?? [from + (i - drawn.length + 0.5) * share - width / 2, 530, width, 170]);
}

/** Built when nobody has made another layout for the season. */
export function roomLayout(index: number, pieces: number, { width, height }: Size): ParallaxLayoutConfig {
  const seen = width / Math.max(height / roomSize.height, width / roomSize.width);
  const whole = (width: number) => ({ x: 0, y: 0, width, height: roomSize.height });
  const backdrop = (name: string, width: number) => ({
    name,
    rect: whole(width),
    items: [{ name, assetName: name, rect: whole(width), opacity: 1 }],
  });
  const spots = boxesOf(index, pieces, seen).map(([x, y, width, height], i) => {
    return { name: `item_${i}`, assetName: '', rect: { x, y, width, height }, opacity: 0 };
  });
  const room = backdrop('room', roomSize.width);
  return {
    rect: whole(roomSize.width),
    layers: [backdrop('view', viewWidth), { ...room, items: [...room.items, ...spots] }],
  };
}
