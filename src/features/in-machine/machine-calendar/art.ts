import { box } from '../../../../assets/draw/shapes.ts';
import { lin, path } from '../../../../assets/draw/svg.ts';
import { art, drawing, icon } from '../../../../assets/package.ts';

const ground = (...colours: [string, string, string]) =>
  drawing(320, 320, () => path(box(0, 0, 320, 320), { fill: lin(colours) }), { over: 0, detail: 0.5 });
const months = (names: readonly string[]) => Object.fromEntries(names.map((name, i) => [`month-${i + 1}`, icon(name, 250)]));

/** A year on the fairground, and one under the stars. */
const fair = ['snowman', 'heart-with-ribbon', 'four-leaf-clover', 'umbrella-with-rain-drops', 'tulip', 'balloon', 'soft-ice-cream', 'roller-coaster', 'sunflower', 'jack-o-lantern', 'circus-tent', 'christmas-tree']; // prettier-ignore
const stars = ['telescope', 'comet', 'new-moon-face', 'rocket', 'satellite', 'sun-with-face', 'milky-way', 'shooting-star', 'ringed-planet', 'alien', 'full-moon-face', 'glowing-star']; // prettier-ignore

export default [
  art('CalendarModule', { pictures: { door: icon('spiral-calendar', 120) } }),
  art('CalendarModule/Calendar/game', {
    pictures: { ground: ground('#ffb45a', '#f0588a', '#6a2a9c'), pin: icon('carousel-horse', 96), coin: icon('ferris-wheel', 80) },
  }),
  art('CalendarModule/Calendar/game506', {
    pictures: { ground: ground('#0c1040', '#2a2a8c', '#6a3ab0'), pin: icon('flying-saucer', 96), coin: icon('telescope', 80) },
  }),
  art('CalendarModule/Calendar/women', { pictures: months(fair) }),
  art('CalendarModule/Calendar/women506', { pictures: months(stars) }),
];
