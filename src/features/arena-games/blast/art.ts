import { at } from '../../../../assets/draw/svg.ts';
import { iceSymbols } from '../../../../assets/draw/symbols/ice.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, crash, mallet, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play, type Track } from '../../../../assets/sounds/track.ts';
import { berg, block, bomb, detonator, flash, handle, hill, hollow, penguin, rocket, shard, snow, snowfield } from './ice.art.ts';

const squawk = (into: Track, at: number, note: number) =>
  play(into, { at, wave: 'saw', note, to: note + 4, length: 0.13, fall: 2, cut: 2400, cutTo: 1200, tremolo: [52, 0.6], level: 0.5 });
const ice = (into: Track, at: number, pieces: number) => {
  for (let i = 0; i < pieces; i++)
    play(into, { at: at + i * 0.045, note: 96 + ((i * 7) % 13), length: 0.12, fall: 8, level: 0.4 - i * 0.03, pan: i % 2 ? 0.4 : -0.4 });
};

export default [
  art('Blast', {
    pictures: {
      ...landscape('shore', { machine: 21, scenery: 'ice', light: 'glacier blue' }),
      berg: drawing(590, 440, berg, { over: 12 }),
      hill: drawing(620, 400, hill),
      block: symbolDrawing(112, block),
      shard: symbolDrawing(44, shard),
      hollow: symbolDrawing(104, hollow),
      snow: symbolDrawing(84, snow),
      flash: symbolDrawing(150, flash),
      penguin: symbolDrawing(230, penguin),
      detonator: symbolDrawing(190, detonator),
      handle: symbolDrawing(150, handle),
      bomb: symbolDrawing(72, bomb),
      rocket: symbolDrawing(92, rocket),
      'rocket-up': icon('rocket', 84),
      firecracker: icon('firecracker', 84),
      collision: icon('collision', 84),
      igloo: symbolDrawing(200, iceSymbols.igloo),
    },
    songs: { music: songIn('ice', 17, 104) },
    sounds: {
      fuse: effect(0.5, -26, (into) => {
        play(into, { wave: 'noise', length: 0.34, attack: 0.02, fall: 1, band: 5200, tremolo: [38, 0.7], level: 0.6 });
        squawk(into, 0, 74);
      }),
      boom: effect(0.9, -18, (into) => {
        thump(into, { level: 0.9 });
        play(into, { wave: 'noise', length: 0.4, fall: 5, band: 900, cutTo: 300, level: 1.4 });
        ice(into, 0.06, 7);
      }),
      found: effect(0.7, -23, (into) => run(into, [79, 84, 91], 0.07, bell, { level: 0.6 })),
      rocket: effect(0.7, -25, (into) =>
        play(into, { wave: 'noise', length: 0.6, attack: 0.1, fall: 1.5, band: 700, cutTo: 3600, level: 0.8 }),
      ),
      won: effect(1.5, -19, (into) => {
        for (const [i, note] of [72, 76, 79].entries()) squawk(into, i * 0.14, note);
        run(into, [67, 72, 76, 79, 84], 0.08, mallet, { at: 0.3 });
        crash(into, { at: 0.3, level: 0.2 });
        sparkle(into, 0.6, 0.7, 9);
      }),
    },
  }),
  // Apart, since lobby and machines show them without the arena.
  art('Blast/FeatureWidget', { pictures: { logo: symbolDrawing(150, penguin) } }),
  art('Blast/MissionItem', { pictures: { bomb: symbolDrawing(48, bomb) } }),
  art('Blast/Popups/WelcomePopup', {
    pictures: {
      glacier: drawing(480, 240, () => snowfield() + at(44, 56, 0.68, iceSymbols.igloo()) + at(230, 14, 0.85, penguin()), { over: 10 }),
    },
  }),
];
