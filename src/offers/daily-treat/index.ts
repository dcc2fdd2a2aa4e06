/*
 * Adds the daily treat's icon to the lobby's bottom bar, with a badge while a bonus can be
 * collected; without a calendar it has no state.
 */
import { feature } from '../../framework/feature.ts';
import { barIcon } from '../../lobby/bottom-bar/api.ts';
import { openCalendar } from './calendar.ts';
import { activeBonus } from './model.ts';
import { treats } from './treats.ts';

export default feature({
  always: [
    barIcon({
      icon: 'DAILY_TREAT',
      picture: 'MyDailyTreatIcon/logo',
      caption: 'dailyTreat_icon',
      open: openCalendar,
      source: treats,
      state: (calendar) => calendar && { badge: activeBonus(calendar) !== undefined },
    }),
  ],
});
