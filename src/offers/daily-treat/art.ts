import { art, icon } from '../../../assets/package.ts';

export default [
  // A package of its own, so that the lobby doesn't load the calendar for it.
  art('MyDailyTreatIcon', { pictures: { logo: icon('cupcake', 96) } }),
  art('my_daily_treat', {
    pictures: { cake: icon('shortcake', 128) },
  }),
];
