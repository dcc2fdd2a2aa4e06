import { icon } from '../package.ts';

/** For the `pictures` of machines with medals. */
export const medalPictures = {
  'medal-gold': icon('1st-place-medal', 96),
  'medal-silver': icon('2nd-place-medal', 96),
  'medal-bronze': icon('3rd-place-medal', 96),
};
