/*
 * Shows the calendar popup at four points of its run, by writing the player's record before it
 * opens.
 */
import type { Player } from '../../stand-in/player.ts';
import { stories } from '../../stand-in/story.ts';
import { dayNumber } from '../../stand-in/time.ts';
import { openCalendar } from './calendar.ts';
import { treatsOf } from './stand-in.ts';

/**
 * With (6, 1) the calendar began six days ago and the sixth treat was taken yesterday, so the
 * seventh is open today.
 */
const collected = (count: number, lastDay: number) => (player: Player) =>
  void Object.assign(treatsOf(player), { since: dayNumber() - count, collected: count, collectedOn: dayNumber() - lastDay });

export default stories(
  { opens: openCalendar, sees: 'bonuses' },
  {
    'first day': {},
    'last of a week': { given: collected(6, 1), taps: ['collectTreatBtn'], sees: 'nextTreatTxt' },
    'second week': collected(9, 1),
    'all collected': collected(28, 0),
  },
);
