import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, drawEach, drawing, symbolDrawing } from '../../../../assets/package.ts';
import { brass, clink, crash, mallet, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { core, horn, ogre, ram, shard, stone, type StoneFace, treasure } from './castle.art.ts';

const stones: Readonly<Record<StoneFace, StoneFace>> = { plain: 'plain', golden: 'golden' };

export default [
  art('SmashAhead', {
    pictures: {
      ...drawEach(stones, 'stone-', (face) => drawing(118, 74, () => stone(face), { over: 10 })),
      ...drawEach({ 0: 0, 1: 1, 2: 2 }, 'shard-', (i) => symbolDrawing(44, () => shard(i))),
      core: drawing(660, 532, () => core(660, 532), { over: 10, maxScale: 1.5 }),
      ram: symbolDrawing(220, ram),
      ogre: symbolDrawing(230, ogre),
      treasure: symbolDrawing(170, treasure),
      horn: symbolDrawing(80, horn),
    },
    songs: { music: { beatsAMinute: 132, root: 50, scale: 'dorian', lead: 'reed', beat: 'hand', seed: 77, busy: 0.6 } },
    sounds: {
      run: effect(0.5, -23, (into) => {
        for (let i = 0; i < 6; i++) {
          const step = { at: i * 0.07, length: 0.06, level: 0.5 + i * 0.08 };
          thump(into, { ...step, note: 50, level: step.level * 0.5 });
          mallet(into, { ...step, note: 72 + (i % 2) * 5 }); // hooves on stone
        }
      }),
      smash: effect(0.9, -17, (into) => {
        crash(into, { level: 0.5, length: 0.4 });
        thump(into, { level: 1 });
        for (let i = 0; i < 5; i++) mallet(into, { at: 0.12 + i * 0.07, note: 60 - i * 3, length: 0.06, level: 0.5 });
      }),
      ogre: effect(1.2, -17, (into) => {
        crash(into, { level: 0.4 });
        play(into, {
          wave: 'square',
          note: 62,
          to: 50,
          length: 0.9,
          at: 0.1,
          attack: 0.05,
          fall: 1.2,
          cut: 2600,
          level: 0.7,
          tremolo: [24, 0.6],
        });
        play(into, { wave: 'saw', note: 38, to: 29, length: 0.9, at: 0.1, attack: 0.04, fall: 1.2, cut: 3200, level: 0.5 });
        play(into, { wave: 'saw', note: 45, to: 34, length: 0.8, at: 0.14, attack: 0.04, fall: 1.4, cut: 3200, level: 0.6 });
      }),
      multiplies: effect(0.7, -21, (into) => run(into, [67, 71, 74, 79, 83], 0.07, clink, { length: 0.2 })),
      falls: effect(2, -16, (into) => {
        for (let i = 0; i < 9; i++) thump(into, { at: i * 0.11, note: 52 - i * 2, level: 0.9 - i * 0.05 });
        crash(into, { at: 0.2, level: 0.6, length: 1 });
        run(into, [55, 60, 64, 67, 72], 0.12, brass, { at: 1, length: 0.3 });
        sparkle(into, 1.2, 0.7, 12);
      }),
    },
  }),
  // Only one of the two is loaded with a game.
  art('SmashAhead/FreemiumBg', { pictures: landscape('castle', { machine: 24, scenery: 'rampart', light: 'yellow morning' }) }),
  art('SmashAhead/PremiumBg', { pictures: landscape('castle', { machine: 24, scenery: 'rampart', light: 'flame sunrise' }) }),
  art('SmashAhead/WidgetMsp', { pictures: { ram: symbolDrawing(150, ram), horn: symbolDrawing(56, horn) } }),
];
