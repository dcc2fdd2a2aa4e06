import { clock } from '../../../runtime/clock.ts';
import type { Flag } from '../../../runtime/server/flags.ts';
import { calendar } from '../../../stand-in/calendar.ts';
import { FlagsTurned, hears } from '../../../stand-in/events.ts';
import { isRunning, timingOf } from '../../../stand-in/flags.ts';
import { tell } from '../../../stand-in/people.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { seasonAt } from '../../../stand-in/time.ts';
import { LifecycleChanged, LifecycleServer } from './server.ts';

hears(FlagsTurned, (player) => tell(player, LifecycleChanged, {}, { confirm: false }));

/** The server lists a game by the id that it has in all calls; every other feature by its flag. */
const gameIds = new Map<Flag, string>();
export const listsAs = (flag: Flag, gameId: string): void => void gameIds.set(flag, gameId);

export const lifecycleStandIn = standIn(LifecycleServer, {
  info: (player) => ({
    features: [...calendar].flatMap(([flag, { runs }]) => {
      if (!runs || !isRunning(player, flag)) return [];
      const { id, endsAt } = seasonAt(timingOf(flag)(player));
      return { id: gameIds.get(flag) ?? String(flag), endDate: endsAt - clock.now(), configId: `season-${id}` };
    }),
  }),
});
