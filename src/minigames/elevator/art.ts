/*
 * Draws the pictures of the lift game and composes its music and sounds, all of them in code. The
 * shapes come from lift.art.ts, and are turned into named pictures here, one set for each hall,
 * door and room. Other code finds them by package and name, as doors.ts does with
 * 'MiniGame/Elevator/room-3', so a changed prefix must be changed there too.
 */
import { art, drawEach, drawing, type Drawings, icon, symbolDrawing } from '../../../assets/package.ts';
import { bell, chord, clink, crash, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';
import { range } from '../../runtime/numbers.ts';
import {
  beam,
  burst,
  cabin,
  castle,
  corridor,
  dial,
  doorHeight,
  doorNames,
  doorWidth,
  floor,
  floorHeight,
  floorWidth,
  frame,
  gate,
  halls,
  leaf,
  roof,
  room,
  roomCount,
  sconce,
  storey,
} from './lift.art.ts';

/**
 * Maps each name to itself, as in { a: 'a' }, because drawEach is given a record and hands its
 * values to the drawing function.
 */
const names = <N extends string>(all: readonly N[]) => Object.fromEntries(all.map((name) => [name, name])) as Record<N, N>;
const hallNames = names(Object.keys(halls) as (keyof typeof halls)[]);
/**
 * Four pictures for each hall. The corridor is drawn twice, lying and upright, with width and
 * height swapped, rather than one picture being turned.
 */
const hallPictures: Drawings = Object.fromEntries(
  Object.entries(halls).flatMap(([name, hall]) => [
    [`hall-${name}`, drawing(1600, 720, () => corridor(hall, 1600, 720), { over: 0, maxScale: 1 })],
    [`hall-${name}-upright`, drawing(720, 1600, () => corridor(hall, 720, 1600), { over: 0, maxScale: 1 })],
    [`lamp-${name}`, drawing(320, 320, () => sconce(hall), { over: 0, maxScale: 1.5 })],
    [`floor-${name}`, drawing(floorWidth, floorHeight, () => floor(hall), { over: 0, maxScale: 1 })],
  ]),
);

/**
 * The second package repeats the lift under a name of its own, which the reward icon in as-sku.ts
 * uses. In the first, there must be as many rooms as doors.ts counts on: it picks numbers from 0
 * to 7.
 */
export default [
  art('MiniGame/Elevator', {
    pictures: {
      ...hallPictures,
      ...drawEach(names(doorNames), 'door-', (name) => drawing(doorWidth, doorHeight, () => leaf(name), { over: 4 })),
      ...drawEach(names(doorNames), 'frame-', (name) => drawing(doorWidth + 40, doorHeight + 48, () => frame(name), { over: 18 })),
      ...drawEach(Object.fromEntries(range(roomCount).map((i) => [i, i])), 'room-', (i) =>
        drawing(doorWidth, doorHeight, () => room(i), { over: 0 }),
      ),
      ...drawEach(hallNames, 'storey-', (name) => drawing(80, 36, () => storey(name), { over: 3 })),
      'gate-left': drawing(800, 800, () => gate(false), { over: 0, maxScale: 1 }),
      'gate-right': drawing(800, 800, () => gate(true), { over: 0, maxScale: 1 }),
      beam: drawing(64, 44, beam, { over: 0, slice: [20, 0, 20, 0] }),
      dial: drawing(300, 116, dial, { over: 14 }),
      roof: drawing(88, 62, roof, { over: 22 }),
      castle: drawing(420, 440, castle, { over: 20 }),
      bomb: icon('bomb', 120),
      lift: symbolDrawing(200, cabin),
      burst: symbolDrawing(190, burst),
    },
    songs: { music: { beatsAMinute: 104, root: 60, scale: 'major', lead: 'mallet', beat: 'soft', seed: 12, busy: 0.5 } },
    sounds: {
      ding: effect(1.2, -21, (into) => run(into, [79, 84], 0.16, bell)),
      gate: effect(0.7, -23, (into) => {
        play(into, { wave: 'noise', length: 0.5, fall: 2, band: 1900, cutTo: 900, level: 0.9 });
        // The clink and the thump share one moment, shortly before the noise of length 0.5 runs
        // out, so the gate is heard to slide and then to strike.
        clink(into, { at: 0.42, note: 64 });
        thump(into, { at: 0.42, level: 0.5 });
      }),
      ride: effect(1.3, -26, (into) => play(into, { wave: 'saw', note: 57, to: 64, length: 1.2, attack: 0.2, fall: 1, cut: 1400 })),
      door: effect(0.8, -22, (into) => {
        play(into, { wave: 'saw', note: 44, to: 52, length: 0.3, fall: 2, cut: 900, tremolo: [22, 0.7], level: 0.5 });
        // Begins at 0.28, while the rising tone of length 0.3 is still fading, so that no gap is
        // heard between the two.
        chord(into, [72, 76, 79, 84], bell, { at: 0.28 });
        sparkle(into, 0.3, 0.4, 8);
      }),
      bomb: effect(1.4, -16, (into) => {
        thump(into, { level: 1.2 });
        // Follows the thump by a hair, so that the blow comes first and the long noise rolls on
        // beneath both.
        crash(into, { at: 0.04 });
        play(into, { wave: 'noise', length: 1, fall: 3, band: 900, cutTo: 160, level: 1.8 });
      }),
    },
  }),
  art('Elevator/Widget', { pictures: { lift: symbolDrawing(200, cabin) } }),
];
