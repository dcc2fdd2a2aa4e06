import { songIn } from '../../../../assets/faces/song.ts';
import { art, icon, symbolDrawing } from '../../../../assets/package.ts';
import { clink, mallet, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';
import { cover, emptyPlate } from './breakfast.drawings.ts';

export const breakfast = art('RoundBreakfast', {
  pictures: {
    ...worldOf(355, 'kitchen', 'yellow sunrise'),
    cover: symbolDrawing(150, cover),
    plate: symbolDrawing(150, emptyPlate),
    pancakes: icon('pancakes', 150),
    hero: icon('pancakes', 290),
  },
  songs: { music: songIn('kitchen', 355, 100) },
  sounds: {
    tasty: effect(0.9, -18, (into) => run(into, [72, 76, 79, 84], 0.07, mallet)),
    empty: effect(0.9, -19, (into) => run(into, [79, 74], 0.16, clink, { length: 0.5 })),
  },
});
