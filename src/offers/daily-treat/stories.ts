import { clock } from '../../runtime/clock.ts';
import type { Player } from '../../stand-in/player.ts';
import { stories } from '../../stand-in/story.ts';
import { openCalendar } from './calendar.ts';
import { treatsOf } from './stand-in.ts';

const days = (before = 0) => Math.floor(clock.now() / 86_400_000) - before;
const collected = (count: number, lastDay: number) => (player: Player) =>
  void Object.assign(treatsOf(player), { since: days(count), collected: count, collectedOn: days(lastDay) });

export default stories(
  { opens: openCalendar, sees: 'bonuses' },
  {
    'first day': {},
    'last of a week': { given: collected(6, 1), taps: ['collectTreatBtn'], sees: 'nextTreatTxt' },
    'second week': collected(9, 1),
    'all collected': collected(28, 0),
  },
);
