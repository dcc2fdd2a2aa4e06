import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, icon } from '../../../../assets/package.ts';

const months = (names: readonly string[]) => Object.fromEntries(names.map((name, i) => [`month-${i + 1}`, icon(name, 250)]));

/** A year on the fairground, and one under the stars. */
const fair = [
  'snowman',
  'heart-with-ribbon',
  'four-leaf-clover',
  'umbrella-with-rain-drops',
  'tulip',
  'balloon',
  'soft-ice-cream',
  'roller-coaster',
  'sunflower',
  'jack-o-lantern',
  'circus-tent',
  'christmas-tree',
];
const stars = [
  'telescope',
  'comet',
  'new-moon-face',
  'rocket',
  'satellite',
  'sun-with-face',
  'milky-way',
  'shooting-star',
  'ringed-planet',
  'alien',
  'full-moon-face',
  'glowing-star',
];

export default [
  art('CalendarModule', { pictures: { door: icon('spiral-calendar', 120) } }),
  art('CalendarModule/Calendar/game', {
    pictures: {
      ...landscape('ground', { machine: 31, scenery: 'fair', light: 'magenta dusk' }),
      pin: icon('carousel-horse', 96),
      coin: icon('ferris-wheel', 80),
    },
  }),
  art('CalendarModule/Calendar/game506', {
    pictures: {
      ...landscape('ground', { machine: 506, scenery: 'space', light: 'indigo night' }),
      pin: icon('flying-saucer', 96),
      coin: icon('telescope', 80),
    },
  }),
  art('CalendarModule/Calendar/women', { pictures: months(fair) }),
  art('CalendarModule/Calendar/women506', { pictures: months(stars) }),
];
