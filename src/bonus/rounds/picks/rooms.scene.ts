import { container, full, par, scene, sprite, to, visible } from '../../../engine/scenes/source.ts';
import { cellsOf, closedThing, counter, heading, nods, roundStage } from '../look.ts';

interface Rooms {
  readonly assets: string;
  readonly title: string;
  /** What the counter counts. */
  readonly left: string;
  /** Of what lies in the room, closed. */
  readonly closed: string;
  readonly tint: string;
  /** Behind what lies in the room, where the scenery has no wall for it. */
  readonly wall: string;
  /** The rooms stand before that wall, too. */
  readonly hasWalledRooms?: boolean;
  /** Degrees round the rainbow that tell things apart which lie beside each other. */
  readonly hues?: readonly number[];
}

const rooms = { count: 3, columns: 3, apart: [300, 0], upright: { columns: 1, apart: [0, 262] } } as const;
/** In a cabinet that is nearly square, or higher than wide. */
const stackedRooms = { ...rooms, narrow: { columns: 2, apart: [330, 272] }, upright: { columns: 2, apart: [290, 350] } } as const;
const lockers = cellsOf({
  count: 12,
  columns: 6,
  apart: [158, 172],
  upright: { columns: 3, apart: [190, 184] },
  narrow: { columns: 4, apart: [216, 184] },
});

const roomsScene = ({ assets, title, left, closed, tint, wall, hasWalledRooms = false, hues = [0] }: Rooms) => {
  const walls = [
    sprite(wall, { upright: { gone: true }, narrow: { gone: true } }),
    sprite(`${wall}-narrow`, { gone: true, narrow: { gone: false } }),
    sprite(`${wall}-upright`, { gone: true, upright: { gone: false } }),
  ];
  return scene(
    `${assets}/scene@.object`,
    roundStage(
      { assets, opens: ['rooms', 'txt_fails_box', 'txt_total_box'], hero: `${assets}/hero`, tint, ribbon: 'blue' },
      container(
        {
          id: 'rooms',
          y: 10,
          narrow: { scale: 1.14 },
          states: { gone: [par(to({ scale: 1.5 }, 360, 'in'), to({ alpha: 0 }, 360)), to({ visible: false })] },
        },
        hasWalledRooms && container({ upright: { scale: 1.1 } }, walls),
        cellsOf(hasWalledRooms ? stackedRooms : rooms).map((place, i) =>
          closedThing({
            id: `room_${i}`,
            size: [256, 256],
            ...place,
            ...(hasWalledRooms && { upright: { ...place.upright, scale: 1.18 } }),
            closed: sprite(`${assets}/door`, { size: full }),
            idle: nods(i, 2),
            faces: { open: { picture: `${assets}/room`, sound: `${assets}/unlock`, tint } },
            front: container({ id: 'alarm', hidden: true }, sprite(`${assets}/left`, { size: [106, 106], y: -17 })),
            fontSize: 48,
            valueY: -22,
            more: { tells: visible('alarm') },
          }),
        ),
      ),
      container(
        {
          id: 'lockers',
          hidden: true,
          y: 16,
          narrow: { scale: 1.14 },
          upright: { scale: 1.1 },
          states: {
            show: [to({ visible: true }), par(to({ scale: [0.6, 1] }, 380, 'spring'), to({ alpha: [0, 1] }, 200))],
            static: to({ visible: true }),
          },
        },
        walls,
        lockers.map((place, i) =>
          closedThing({
            id: `item_${i}`,
            size: [146, 146],
            ...place,
            closed: sprite(`${assets}/${closed}`, { size: full, hue: hues[i % hues.length]! }),
            idle: nods(i, 2),
            faces: {
              win: { picture: `${assets}/win`, tint, scale: 0.78 }, // above its amount
              lose: { picture: `${assets}/lose`, sound: `${assets}/lose`, tint: '#ff5a5a' },
            },
            valueY: -6,
          }),
        ),
      ),
      heading(title),
      counter({
        id: 'txt_fails',
        caption: left,
        icon: `${assets}/left`,
        at: 'bottom',
        x: -170,
        y: -16,
        ground: 'blue',
        upright: { x: -176, y: -70 },
      }),
      counter({
        id: 'txt_total',
        caption: 'round_total',
        icon: 'ui/coin',
        at: 'bottom',
        x: 150,
        y: -16,
        width: 290,
        upright: { x: 150, y: -70 },
      }),
    ),
  );
};

export default [
  roomsScene({
    assets: 'RoundSafes',
    title: 'round_safes',
    left: 'round_alarms',
    closed: 'door',
    tint: '#8ac8ff',
    wall: 'RoundSafes/cabinet',
    hasWalledRooms: true,
  }),
  roomsScene({
    assets: 'RoundHotel',
    title: 'round_hotel',
    left: 'round_picks',
    closed: 'closed',
    tint: '#ffd84a',
    wall: 'RoundHotel/rack',
    hues: [0, 150, 290, 60, 320],
  }),
];
