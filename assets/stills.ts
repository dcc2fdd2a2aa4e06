import { oval } from './draw/shapes.ts';
import { ink, path } from './draw/svg.ts';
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

/** Twelve lamps in a ring, the first the brightest. */
const lamps = () =>
  Array.from({ length: 12 }, (_, i) => {
    const lamp = oval(50 + 38 * Math.sin((-i * Math.PI) / 6), 50 - 38 * Math.cos((i * Math.PI) / 6), 8 - i * 0.4);
    return ink(lamp, 3, { opacity: 1 - i / 14 }) + path(lamp, { fill: '#ffe25a', opacity: 1 - i / 14 });
  }).join('');

/** What covers a desktop's window while the game loads: `/assets/<name>`. */
export const desktopStills: Stills = { 'screen.jpg': stills['splash.webp']!, 'cycle.png': still(200, 200, 2, lamps) };
