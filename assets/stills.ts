import { symbols } from './draw/symbols.ts';
import { harbour, treasureRow } from './stills/harbour.ts';
import { owl } from './stills/owl.ts';
import { preloader } from './stills/preloader.ts';
import { still, type Stills } from './stills/still.ts';

/** Pictures outside of all packages, for pages and for whatever runs before the game: `/assets/images/<name>`. */
export const stills: Stills = {
  // The loading screen in the moment before it begins to move.
  'splash.webp': still(1920, 864, 1.2, () => harbour(1600, 720, 860, 69) + treasureRow(800, 491, 1)),
  // As wide as a tablet; phones see the middle.
  'splash-upright.webp': still(1440, 1920, 1.2, () => harbour(1200, 1600, 670, 230) + treasureRow(600, 1180, 0.86)),
  'icon.webp': still(64, 64, 0.25, symbols.seven),
  // With it, a phone proves that it can draw.
  'owl.png': still(640, 602, 2, owl),
  ...preloader,
};
