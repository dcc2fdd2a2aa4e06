import { landscape } from '../../../../assets/faces/landscape.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { hat, pluck, reed, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { arrow, blur, camel, chart, dunes, gift, oasis, sand, tent, way } from './desert.art.ts';
import { mapSize } from './theme.ts';

const [width, height] = [mapSize[0] + 50, mapSize[1] + 50];

export default [
  art('MapCraze', {
    pictures: {
      ...landscape('desert', { machine: 12, scenery: 'desert', light: 'sandy noon' }, dunes),
      chart: drawing(width, height, () => chart(width, height), { over: 14 }),
      tent: drawing(320, 330, () => tent(320, 330), { over: 12 }),
      'tile-empty': symbolDrawing(96, sand),
      'tile-path': symbolDrawing(96, way),
      'tile-final': symbolDrawing(96, oasis),
      gift: symbolDrawing(72, gift),
      camel: symbolDrawing(150, camel),
      arrow: symbolDrawing(72, arrow),
      blur: drawing(72, 72, () => `<g transform="scale(.28)">${blur()}</g>`, { over: 0 }),
      carrot: icon('carrot', 72),
      water: icon('droplet', 72),
    },
    songs: { music: songIn('desert', 5, 96) },
    sounds: {
      spin: effect(0.7, -25, (into) => {
        for (let i = 0; i < 9; i++) hat(into, { at: i * 0.07, level: 0.5 });
        run(into, [62, 63, 66, 67], 0.12, pluck, { level: 0.4 });
      }),
      stop: effect(0.3, -23, (into) => {
        thump(into, { level: 0.6 });
        pluck(into, { note: 74 });
      }),
      step: effect(0.3, -27, (into) => play(into, { wave: 'noise', length: 0.14, fall: 5, band: 900, cutTo: 400, level: 0.9 })),
      gift: effect(0.8, -22, (into) => run(into, [74, 75, 78, 81, 86], 0.07, pluck)),
      won: effect(1.6, -19, (into) => {
        run(into, [62, 66, 67, 69, 74, 78], 0.11, reed, { length: 0.3 });
        for (const at of [0, 0.22, 0.33, 0.55]) thump(into, { at, level: 0.7 });
        sparkle(into, 0.6, 0.8, 10);
      }),
    },
  }),
  // Apart, since the missions show them without the map.
  art('MapCraze/MissionItem', { pictures: { logo: symbolDrawing(150, camel), carrot: icon('carrot', 48) } }),
];
