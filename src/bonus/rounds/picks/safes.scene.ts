import { container, full, on, par, scene, sprite, to } from '../../../engine/scenes/source.ts';
import { cellsOf, closedThing, counter, heading, nods, roundStage } from '../look.ts';

const assets = 'RoundSafes';
const rooms = cellsOf({ count: 3, columns: 3, apart: [290, 0], upright: { columns: 1, apart: [0, 262] } });
const lockers = cellsOf({ count: 12, columns: 6, apart: [158, 172], upright: { columns: 3, apart: [190, 184] } });

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    { assets, opens: ['rooms', 'txt_fails_box', 'txt_total_box'], hero: `${assets}/hero`, tint: '#8ac8ff', ribbon: 'blue' },
    container(
      {
        id: 'rooms',
        x: 50,
        y: 10,
        upright: { x: 0 },
        states: { gone: [par(to({ scale: 1.5 }, 360, 'in'), to({ alpha: 0 }, 360)), to({ visible: false })] },
      },
      rooms.map((place, i) =>
        closedThing({
          id: `room_${i}`,
          size: [236, 236],
          ...place,
          closed: sprite(`${assets}/door`, { size: full }),
          idle: nods(i, 2),
          faces: { open: { picture: `${assets}/room`, sound: `${assets}/unlock`, tint: '#8ac8ff' } },
          front: container({ id: 'alarm', hidden: true }, sprite(`${assets}/alarm`, { size: [96, 96], y: -16 })),
          fontSize: 46,
          valueY: -26,
          more: { tells: on('alarm', to({ visible: true })) },
        }),
      ),
    ),
    container(
      {
        id: 'lockers',
        hidden: true,
        x: 50,
        y: 16,
        upright: { x: 0 },
        states: {
          show: [to({ visible: true }), par(to({ scale: [0.6, 1] }, 380, 'spring'), to({ alpha: [0, 1] }, 200))],
          static: to({ visible: true }),
        },
      },
      lockers.map((place, i) =>
        closedThing({
          id: `item_${i}`,
          size: [146, 146],
          ...place,
          closed: sprite(`${assets}/door`, { size: full }),
          idle: nods(i, 2),
          faces: {
            win: { picture: `${assets}/gems`, tint: '#8ac8ff' },
            lose: { picture: `${assets}/spider`, sound: `${assets}/alarm`, tint: '#ff5a5a' },
          },
        }),
      ),
    ),
    heading('round_safes'),
    counter({ id: 'txt_fails', caption: 'round_alarms', icon: `${assets}/alarm`, at: 'bottom', x: -170, y: -16, ground: 'blue', upright: { x: -176, y: -70 } }), // prettier-ignore
    counter({ id: 'txt_total', caption: 'round_total', icon: 'ui/coins-2', at: 'bottom', x: 150, y: -16, width: 290, upright: { x: 150, y: -70 } }), // prettier-ignore
  ),
);
