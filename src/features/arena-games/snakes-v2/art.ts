import { landscape } from '../../../../assets/faces/landscape.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, clink, hat, mallet, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { connectorLength } from '../board-games/look.ts';
import { die, goal, helmet, planet, planets, pointer, rabbit, trail, wheel, worm, wormHead } from './galaxy.art.ts';
import { wheelSectors } from './theme.ts';

export default [
  art('SnlV2', {
    pictures: {
      ...landscape('space', { machine: 33, scenery: 'space', light: 'violet night' }),
      ...drawEach(planets, 'star-', (colour) => drawing(76, 76, () => planet(colour), { over: 12 })),
      goal: drawing(150, 150, goal, { over: 14 }),
      trail: drawing(44, connectorLength, trail, { over: 8 }),
      worm: drawing(44, connectorLength, worm, { over: 10 }),
      'worm-head': drawing(72, 72, wormHead, { over: 8 }),
      rabbit: symbolDrawing(230, rabbit),
      hopper: icon('rabbit', 100),
      bubble: symbolDrawing(130, helmet),
      rocket: icon('rocket', 90),
      die: symbolDrawing(150, () => die()),
      'die-star': symbolDrawing(90, () => die(true)),
      wheel: drawing(440, 440, () => wheel(wheelSectors), { over: 14 }),
      pointer: drawing(80, 98, pointer, { over: 8 }),
      carrot: icon('carrot', 110),
    },
    songs: { music: songIn('space', 29, 84) },
    sounds: {
      // Hardly anything weighs here, so steps are long and soft.
      hop: effect(0.4, -27, (into) => play(into, { wave: 'sine', note: 60, to: 76, length: 0.3, fall: 1, level: 0.8 })),
      dice: effect(0.7, -24, (into) => {
        for (const [i, at] of [0, 0.1, 0.19, 0.3, 0.46].entries()) clink(into, { at, note: 72 + i * 3, length: 0.1, level: 0.7 });
      }),
      rocket: effect(1.1, -20, (into) => {
        play(into, { wave: 'noise', length: 0.9, attack: 0.1, fall: 1.2, band: 900, level: 0.6 });
        play(into, { wave: 'saw', note: 45, to: 81, length: 0.8, fall: 1, cut: 2400, level: 0.35 });
      }),
      worm: effect(1, -20, (into) => {
        thump(into, { level: 0.5 });
        play(into, { wave: 'triangle', note: 76, to: 52, length: 0.8, at: 0.08, fall: 1.3, level: 0.9 });
        play(into, { wave: 'sine', note: 40, to: 52, length: 0.2, at: 0.8, level: 0.7 });
      }),
      bubble: effect(0.8, -23, (into) => run(into, [67, 74, 79, 86], 0.08, bell, { length: 0.5 })),
      tick: effect(0.06, -30, (into) => hat(into, { band: 3000 })),
      won: effect(2, -18, (into) => {
        run(into, [55, 62, 67, 71, 74, 79], 0.1, brass, { length: 0.25 });
        run(into, [79, 83, 86, 91, 95], 0.11, bell, { at: 0.6 });
        run(into, [67, 71, 74], 0.1, mallet, { at: 0.6 });
        sparkle(into, 0.7, 1.1, 14);
      }),
    },
  }),
  // Apart, since panels and missions show them without the galaxy.
  art('SnlV2/WidgetCustomView', { pictures: { rabbit: symbolDrawing(150, rabbit) } }),
  art('SnlV2/Missions', {
    pictures: { rabbit: symbolDrawing(120, rabbit), die: symbolDrawing(90, () => die(true)) },
  }),
];
