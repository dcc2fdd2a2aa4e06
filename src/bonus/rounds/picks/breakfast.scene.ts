import { container, full, scene, sprite, text, to } from '../../../engine/scenes/source.ts';
import { range } from '../../../runtime/numbers.ts';
import { closedThing, counter, heading, nods, roundStage } from '../look.ts';
import { courses, covers } from './breakfast.ts';

const assets = 'RoundBreakfast';

/** A tablecloth for each course: side by side, or upright one above the other, from the bottom. */
const course = (i: number) =>
  container(
    {
      id: `course_${i}`,
      size: [196, 500],
      x: (i - (courses - 1) / 2) * 212,
      upright: { size: [680, 166], x: 0, y: ((courses - 1) / 2 - i) * 178 },
      states: {
        default: to({ brightness: 0.72 }, 160),
        served: to({ brightness: 1.08 }, 220),
        eaten: to({ brightness: 0.9 }, 160),
      },
    },
    sprite('ui/panel-gold', { size: full }),
    range(covers).map((place) =>
      closedThing({
        id: `item_${i * covers + place}`,
        size: [136, 136],
        y: (place - 1) * 138 + 28,
        upright: { x: (place - 1) * 166 - 74, y: 0 },
        closed: sprite(`${assets}/cover`, { size: full }),
        idle: nods(i * covers + place, 2),
        faces: {
          win: { picture: `${assets}/pancakes`, sound: `${assets}/tasty` },
          lose: { picture: `${assets}/plate`, sound: `${assets}/empty`, tint: '#c8d4ff' },
        },
      }),
    ),
    text('', 'label', {
      id: `txt_course_${i}`,
      at: 'top',
      y: 14,
      size: [170, 48],
      fontSize: 42,
      upright: { at: 'right', x: -22, y: 0, size: [140, 56] },
    }),
  );

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    { assets, opens: ['table', 'txt_total_box'], hero: `${assets}/hero`, tint: '#ffd84a', ribbon: 'gold' },
    container({ id: 'table', y: -6, upright: { y: 24 } }, range(courses).map(course)),
    heading('round_breakfast'),
    counter({ id: 'txt_total', caption: 'round_total', icon: 'ui/coin', at: 'bottom', y: -6, width: 290, upright: { y: -60 } }),
  ),
);
