import { container, full, on, par, repeat, scene, sound, sprite, to } from '../../../engine/scenes/source.ts';
import { halo } from '../../../framework/look/parts.ts';
import { cellsOf, closedThing, counter, heading, nods, roundStage } from '../look.ts';

const assets = 'RoundStowaways';
const persons = ['monkey', 'parrot', 'cat', 'raccoon'];
const places = cellsOf({ count: 12, columns: 4, apart: [166, 168], upright: { columns: 3, apart: [206, 176] } });

/** Who looks out of a box. */
const inside = (id: string) =>
  container(
    {
      id,
      size: [112, 112],
      y: -12,
      states: Object.fromEntries(persons.map((_, i) => [`character_${i}`, persons.map((__, j) => on(`${id}_${j}`, to({ visible: i === j })))])), // prettier-ignore
    },
    persons.map((person, i) => sprite(`${assets}/${person}`, { id: `${id}_${i}`, size: full, hidden: true })),
  );

const box = (i: number) =>
  closedThing({
    id: `item_${i}`,
    size: [158, 146],
    ...places[i]!,
    closed: sprite(`${assets}/crate`, { size: full }),
    idle: nods(i, 3),
    opens: [to({ scaleY: 0.7, scaleX: 1.12 }, 120), to({ scaleY: 1, scaleX: 1 }, 320, 'spring')],
    faces: {
      amount: { picture: `${assets}/crate-coins`, sound: `${assets}/open` },
      character: { picture: `${assets}/crate-open`, sound: `${assets}/hello`, tint: '#7affe0' },
    },
    fontSize: 36,
    valueY: 2,
    front: [
      container({ id: 'front', size: full }, inside('items_box')),
      container({ size: full, brightness: 0.8 }, inside('dimmed_characters')),
    ],
  });

const person = (i: number) =>
  container(
    {
      id: `person_${i}`,
      size: [128, 128],
      x: (i % 2 ? 1 : -1) * 72,
      y: (i < 2 ? -1 : 1) * 76,
      upright: { x: (i - 1.5) * 142, y: 0 },
      states: {
        found: [on('shape', to({ tint: '#ffffff', alpha: 1 }, 200)), on('glow', to({ alpha: 0.7 }, 200)), to({ x: 0, angle: 0, scale: 1 }, 200, 'spring')], // prettier-ignore
        move: [sound(`${assets}/hello`, 0.4), repeat(2, par(to({ y: -26, angle: 9 }, 170), on('shape', to({ scaleX: -1 }))), to({ y: 0, angle: -9 }, 170, 'in'), on('shape', to({ scaleX: 1 })))], // prettier-ignore
      },
    },
    halo(190, '#ffe46a', { id: 'glow', alpha: 0 }),
    sprite(`${assets}/${persons[i]}`, { id: 'shape', size: [116, 116], tint: '#1c3048', alpha: 0.75 }),
  );

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    { assets, opens: ['pier', 'crew', 'txt_picks_box', 'txt_total_box'], hero: `${assets}/monkey`, tint: '#7ad8ff', ribbon: 'blue' },
    heading('round_stowaways', { at: 'top right', x: -40, y: 26, size: [430, 130], wrap: true, fontSize: 56, upright: { at: 'top', x: 0, y: 66, size: [680, 80] } }), // prettier-ignore
    container(
      { id: 'pier', x: -250, y: 30, size: [700, 560], upright: { x: 0, y: 24, size: [660, 740] } },
      sprite(`${assets}/pier`, { size: full, margin: -22 }),
      places.map((_, i) => box(i)),
    ),
    container(
      { id: 'crew', x: 390, y: 8, size: [360, 330], upright: { x: 0, at: 'top', y: 150, size: [640, 160] } },
      sprite('ui/panel-teal', { size: full, alpha: 0.88 }),
      persons.map((_, i) => person(i)),
    ),
    counter({
      id: 'txt_picks',
      caption: 'round_picks',
      ground: 'blue',
      at: 'bottom',
      x: 280,
      y: -60,
      width: 190,
      upright: { x: -200, y: -90 },
    }),
    counter({ id: 'txt_total', caption: 'round_total', icon: 'ui/coins-2', at: 'bottom', x: 500, y: -60, width: 220, upright: { x: 140, y: -90, scale: 1.1 } }), // prettier-ignore
  ),
);
