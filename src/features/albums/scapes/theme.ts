/** The rooms of the house, and where each piece of furniture stands in them. */

import type { Theme } from '../../../framework/look/theme.ts';
import type { ParallaxLayoutConfig } from '../../../framework/views/parallax.ts';

export const house: Theme = { light: '#f0a04c', dark: '#7a2c3c', accent: '#1c9ca8', glow: '#fff0c0' };
export const key = 'Scapes/Widget/key';

/** As it is built, and as it can become. */
export const finishes = [1, 2, 3] as const;
export type Finish = (typeof finishes)[number];

type Box = readonly [x: number, y: number, width: number, height: number];

/** In the order in which they are built; those further back stand in `behind`. */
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
  },
  {
    name: 'bedroom',
    items: {
      bed: [590, 320, 520, 300],
      wardrobe: [290, 180, 270, 410],
      chandelier: [700, 0, 300, 330],
      mirror: [1130, 236, 200, 350],
      armchair: [1290, 370, 240, 250],
    },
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
  },
] as const satisfies readonly { readonly name: string; readonly items: Readonly<Record<string, Box>> }[];

export type RoomName = (typeof rooms)[number]['name'];
/** A house that has more rooms than we have drawn begins again with the first. */
export const roomAt = (index: number): (typeof rooms)[number] => rooms[((index % rooms.length) + rooms.length) % rooms.length]!;
export const itemsOf = (index: number): readonly string[] => Object.keys(roomAt(index).items);
export const itemAt = (room: number, mission: number): string => itemsOf(room)[mission % itemsOf(room).length]!;
export const itemPicture = (room: number, mission: number, finish: Finish): string =>
  `Scapes/Rooms/${roomAt(room).name}/${itemAt(room, mission)}-${finish}`;

export const roomSize = { width: 1760, height: 720 } as const;
/** What lies outside the windows is further away, and moves less. */
export const viewWidth = 1690;

/** A season may ask for more pieces than we have drawn places for: the others stand side by side in front. */
function boxesOf(index: number, count: number): Box[] {
  const drawn: readonly Box[] = Object.values(roomAt(index).items);
  const [from, share] = [60, (roomSize.width - 120) / Math.max(1, count - drawn.length)];
  const width = Math.min(240, share);
  return Array.from({ length: count }, (_, i): Box => drawn[i] ?? [from + (i - drawn.length + 0.5) * share - width / 2, 530, width, 170]);
}

/** Built when nobody has made another layout for the season. */
export function roomLayout(index: number, pieces: number): ParallaxLayoutConfig {
  const whole = (width: number) => ({ x: 0, y: 0, width, height: roomSize.height });
  const backdrop = (name: string, width: number) => ({
    name,
    rect: whole(width),
    items: [{ name, assetName: name, rect: whole(width), opacity: 1 }],
  });
  const spots = boxesOf(index, pieces).map(([x, y, width, height], i) => {
    return { name: `item_${i}`, assetName: '', rect: { x, y, width, height }, opacity: 0 };
  });
  const room = backdrop('room', roomSize.width);
  return {
    rect: whole(roomSize.width),
    layers: [backdrop('view', viewWidth), { ...room, items: [...room.items, ...spots] }],
  };
}
