import { vi } from 'vitest';
import { clock } from '../runtime/clock.ts';
import { makeRich, type Story } from '../stand-in/story.ts';
import { repeatChance } from '../stand-in/testkit.ts';
import { Regular, type Visit } from './days.ts';

/** A Monday morning. */
export const usualTime = Date.UTC(2027, 0, 4, 9);

/** To whom the story happens. Time is the test's own until `vi.useRealTimers()`, and chance repeats itself. */
export function playerOf({ given }: Story, now = usualTime): Regular {
  repeatChance();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'], now });
  clock.skipped = 0; // for the player before, days may have passed
  const player = new Regular();
  player.server.change((one) => (makeRich(one), given?.(one)));
  return player;
}

/** Brings them to the room of the story. What greets them there is closed, unless it is the story itself. */
export async function enter({ machine, opens }: Story, player: Regular): Promise<Visit> {
  const visit = await player.logIn();
  if (opens) await visit.greetings(1000);
  if (machine) await visit.openMachine(machine);
  if (machine && opens) await visit.greetings(1000);
  return visit;
}
