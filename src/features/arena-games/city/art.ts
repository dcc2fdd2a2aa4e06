import { background } from '../../../../assets/draw/background.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { themeOf } from '../../../../assets/faces/theme.ts';
import { art, drawing, type Drawings, symbolDrawing } from '../../../../assets/package.ts';
import { bell, clink, keys, mallet, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { beaver, building, ground, points, quay, quayWall, station } from './city.art.ts';
import { buildingImage, buildings, skins } from './theme.ts';

const town = { machine: 33, scenery: 'riverside', light: 'navy starlight' } as const;

const houses: Drawings = Object.fromEntries(
  Object.entries(buildings).flatMap(([type, names]) =>
    names.flatMap((name, i) => skins.map((skin) => [buildingImage(type, i + 1, skin), symbolDrawing(170, () => building(name, skin))])),
  ),
);
const stations = {
  coins: ['#f0a41c', 'coin'],
  gems: ['#2c9cf0', 'gem-stone'],
  cards: ['#e8488c', 'joker'],
} as const;
const grounds = {
  coins: ['#2c6c74', ['palm-tree', 'deciduous-tree', 'palm-tree', 'deciduous-tree', 'palm-tree']],
  gems: ['#3c7048', ['evergreen-tree', 'deciduous-tree', 'evergreen-tree', 'deciduous-tree', 'evergreen-tree']],
  cards: ['#6c4484', ['balloon', 'kite', 'balloon', 'kite', 'balloon']],
} as const;

export default [
  art('GlimCity', {
    pictures: {
      ...landscape('night', town),
      ...houses,
      ...Object.fromEntries(
        Object.entries(stations).map(([type, [colour, thing]]) => [`${type}-station`, symbolDrawing(180, () => station(colour, thing))]),
      ),
      ...Object.fromEntries(
        Object.entries(grounds).map(([type, [colour, props]]) => [
          `${type}-ground`,
          drawing(700, 496, () => ground(colour, props), { over: 0, maxScale: 1 }),
        ]),
      ),
      ...Object.fromEntries(points.map((draw, i) => [`points-${i + 1}`, symbolDrawing(130, draw)])),
      quay: drawing(722, 200, () => quayWall(722, 200), { over: 0 }),
      energy: symbolDrawing(64, () => noto('high-voltage')),
      beaver: symbolDrawing(230, beaver),
      sign: symbolDrawing(96, () => noto('building-construction')),
    },
    songs: { music: { beatsAMinute: 88, root: 53, scale: 'dorian', lead: 'bell', beat: 'soft', seed: 23, busy: 0.45 } },
    sounds: {
      lights: effect(1.3, -20, (into) => {
        for (let i = 0; i < 6; i++) clink(into, { at: i * 0.11, note: 70 + i * 2, level: 0.5 });
        run(into, [72, 76, 79, 84, 88], 0.11, bell, { at: 0.1, length: 0.4 });
        sparkle(into, 0.6, 0.6, 10);
      }),
      power: effect(1, -21, (into) => {
        play(into, { wave: 'triangle', note: 40, to: 64, length: 0.8, attack: 0.1, fall: 1, level: 0.8 });
        run(into, [64, 71, 76], 0.08, keys, { at: 0.6, length: 0.2 });
      }),
      collect: effect(0.5, -22, (into) => run(into, [79, 84, 88, 91], 0.05, mallet, { length: 0.1 })),
    },
  }),
  // Apart, since hall and panels show them without the city.
  art('GlimCity/Widget', { pictures: { beaver: symbolDrawing(150, beaver) } }),
  art('GlimCity/FeaturePreview', {
    pictures: {
      town: drawing(688, 484, () => background(themeOf({ ...town, frame: 'brass' }), 688, 484), { over: 0, maxScale: 1 }),
      quay: drawing(688, 142, quay, { over: 0 }),
      beaver: symbolDrawing(190, beaver),
      castle: symbolDrawing(130, () => building('castle', 'neon')),
      wheel: symbolDrawing(130, () => building('ferris-wheel', 'classic')),
    },
  }),
];
