/*
 * Supplies the pictures and the opening sound of the booster parcel game. Its scene names the
 * pictures by the package, as in `BoosterBonusEpisodes2/parcel`, so renaming a key here breaks the
 * sprite that uses it.
 */
import { gems } from '../../../../assets/draw/symbols/gems.ts';
import { specials } from '../../../../assets/draw/symbols/specials.ts';
import { art, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, hat, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { parcel } from './parcel.art.ts';

export default art('BoosterBonusEpisodes2', {
  pictures: {
    parcel: symbolDrawing(320, parcel),
    rocket: icon('rocket', 200),
    wild: symbolDrawing(150, specials.wild),
    gem: symbolDrawing(400, gems.sapphire),
  },
  sounds: {
    open: effect(1.3, -16, (into) => {
      thump(into, { note: 58 });
      run(into, [96, 99, 94, 101], 0.05, hat, { length: 0.12, band: 4800 });
      // `at` holds the bells back, so they follow the thump.
      run(into, [67, 72, 76, 79, 84], 0.07, bell, { at: 0.2 });
      sparkle(into, 0.4, 0.8, 14);
    }),
  },
});
