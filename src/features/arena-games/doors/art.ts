import { at } from '../../../../assets/draw/svg.ts';
import { wheel } from '../../../../assets/draw/symbols/props.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, symbolDrawing } from '../../../../assets/package.ts';
import { bell, hat, mallet, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play, type Track } from '../../../../assets/sounds/track.ts';
import { doorSize } from './theme.ts';
import { charm, door, engine, mole, paints, rails, room, sleeper, smallCabin, ticket, tunnel, upgrade, wagon } from './train.art.ts';

const [width, height] = [doorSize[0] - 10, doorSize[1] - 10];

const whistle = (into: Track, at: number, length: number) => {
  for (const note of [70, 74, 77])
    play(into, { at, wave: 'triangle', note, length, attack: 0.05, fall: 0.6, tremolo: [7, 0.25], level: 0.5 });
  play(into, { at, wave: 'noise', length, attack: 0.04, fall: 1, band: 2600, level: 0.25 });
};
/** Steam, and wheels over the joints of the rails. */
const chug = (into: Track, at: number) => {
  play(into, { at, wave: 'noise', length: 0.16, fall: 4, band: 700, cutTo: 300, level: 1 });
  for (const late of [0.1, 0.17]) hat(into, { at: at + late, level: 0.5 });
};

export default [
  art('DoorsGame', {
    pictures: {
      ...landscape('alps', { machine: 18, scenery: 'alps', light: 'starry snow night' }),
      ...drawEach(paints, 'wagon-', (paint) => drawing(700, 440, () => wagon(700, 440, paint), { over: 44 })),
      ...drawEach(paints, 'cabin-', (paint) => symbolDrawing(60, () => smallCabin(paint))),
      engine: symbolDrawing(70, engine),
      room: drawing(width, height, () => room(width, height), { over: 8 }),
      door: drawing(width, height, () => door(width, height), { over: 10 }),
      rails: drawing(126, 46, rails, { over: 0 }),
      tunnel: drawing(180, 520, tunnel, { over: 0, maxScale: 1 }),
      mole: symbolDrawing(230, mole),
      ticket: symbolDrawing(76, ticket),
      sleeper: symbolDrawing(92, sleeper),
      charm: symbolDrawing(150, charm),
      upgrade: symbolDrawing(190, upgrade),
      wheel: drawing(190, 190, () => at(0, 0, 190 / 400, wheel()), { over: 10 }),
    },
    songs: { music: songIn('alps', 31, 116) },
    sounds: {
      punch: effect(0.3, -22, (into) => {
        thump(into, { level: 0.5 });
        for (const at of [0, 0.06]) hat(into, { at, level: 0.9 });
      }),
      door: effect(0.6, -23, (into) => {
        play(into, { wave: 'noise', length: 0.34, attack: 0.06, fall: 2, band: 900, cutTo: 2200, level: 0.8 });
        bell(into, { at: 0.3, note: 86, length: 0.3, level: 0.5 });
      }),
      nobody: effect(0.8, -25, (into) => {
        for (const at of [0, 0.4])
          play(into, { at, wave: 'saw', note: 52, to: 46, length: 0.32, attack: 0.1, fall: 1, cut: 2200, tremolo: [24, 0.7], level: 0.6 });
      }),
      found: effect(0.9, -21, (into) => run(into, [67, 72, 76, 79], 0.08, mallet)),
      charm: effect(1.2, -21, (into) => {
        run(into, [72, 74, 76, 79, 81, 84], 0.07, bell, { level: 0.6 });
        sparkle(into, 0.3, 0.8, 12);
      }),
      departs: effect(2.4, -19, (into) => {
        whistle(into, 0, 0.6);
        for (let i = 0, at = 0.5; i < 9; i++, at += 0.34 - i * 0.022) chug(into, at);
      }),
      multiplier: effect(0.8, -21, (into) => run(into, [60, 67, 72, 79], 0.06, bell)),
      won: effect(2, -18, (into) => {
        whistle(into, 0, 0.35);
        whistle(into, 0.45, 0.8);
        run(into, [60, 64, 67, 72, 76, 79], 0.1, mallet, { at: 0.4 });
        sparkle(into, 0.9, 0.9, 12);
      }),
    },
  }),
  // Apart, so that the lobby needn't load the train for its widget.
  art('DoorsGame/OnDemand', { pictures: { mole: symbolDrawing(110, mole), ticket: symbolDrawing(48, ticket) } }),
];
