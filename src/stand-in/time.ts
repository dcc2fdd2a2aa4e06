import { clock } from '../runtime/clock.ts';
import { days, minutes } from '../runtime/durations.ts';
import { FlagsTurned, hears, LoggedIn } from './events.ts';
import { overTheWire } from './over-the-wire.ts';
import { keeps, type Part, type Player } from './player.ts';

export { days, hours, minutes } from '../runtime/durations.ts';

/** Seasons of `days`, one after the other or one in `everyDays`; `firstDay` shifts them. Day 0 is a Monday, days begin at 0:00 UTC. */
export interface Timing {
  readonly days: number;
  readonly everyDays?: number;
  readonly firstDay?: number;
}
export interface Season {
  /** Counts up by one. */
  readonly id: number;
  readonly startsAt: number;
  readonly endsAt: number;
}

const dayZero = Date.UTC(2024, 0, 1);

/** Days since 1970. They begin at 0:00 UTC. */
export const dayNumber = (): number => Math.floor(clock.now() / days(1));
/** In so many ms. */
export const dayEndsIn = (): number => days(1) - (clock.now() % days(1));

/** The season that has begun last. Where there are pauses, it may be over. */
export function seasonAt({ days: length, everyDays = length, firstDay = 0 }: Timing, time = clock.now()): Season {
  const first = dayZero + days(firstDay);
  const id = Math.floor((time - first) / days(everyDays));
  const startsAt = first + id * days(everyDays);
  return { id, startsAt, endsAt: startsAt + days(length) };
}

/** Nobody should pay for what ends while they do. A payment may arrive still later: `withCoinsAfter` is for that. */
export const leavesTimeToBuy = ({ endsAt }: Season): boolean => endsAt - clock.now() > minutes(10);

/** Whoever has an event switched on in its pause, as the rich player has, plays it until the next season begins. */
export const withoutPauses = (timing: Timing): Timing => ({ ...timing, days: timing.everyDays ?? timing.days });

/**
 * A part of the player that begins anew with each season: `const raceOf = seasonal('race', { days: 3 }, () => ({ laps: 0 }), payPrize)`.
 * `onEnd` gets what the player had in their last season, once: when the part is first looked at after its end, and at the
 * latest when they log in or their flags turn, since nobody asks an event that is switched off.
 * `handOn` gives the next part what outlasts a season. Until that begins, the player may still use it up.
 */
export function seasonal<T extends object>(
  name: string,
  timing: Timing | ((player: Player) => Timing),
  fresh: (player: Player, season: Season) => T,
  onEnd?: (player: Player, last: T & { readonly season: Season }) => void,
  handOn?: (player: Player, last: T & { readonly season: Season }, next: T & { readonly season: Season }) => void,
): Part<T & { readonly season: Season }> {
  interface Kept {
    part?: T & { readonly season: Season };
    isSettled?: boolean;
    calendarEnd?: number;
  }
  const keptOf = keeps(name, (): Kept => ({}));
  let latest: { readonly timing: Timing; readonly season: Season } | undefined;
  /** Nearly always the same one as when it was asked for last, be it for another player. */
  function seasonFor(player: Player, now: number): Season {
    const runs = typeof timing === 'function' ? timing(player) : timing;
    const isSame = latest?.timing === runs && latest.season.startsAt <= now && now < latest.season.endsAt;
    if (!isSame) latest = { timing: runs, season: seasonAt(runs, now) };
    return latest!.season;
  }
  /** The part as it should be now. If it is that already, as nearly always, nothing changes. */
  function current(player: Player, kept: Kept): T & { readonly season: Season } {
    const now = clock.now();
    const season = seasonFor(player, now);
    const last = kept.part;
    const hasEnded = last && !kept.isSettled && now >= last.season.endsAt;
    const isOver = now >= season.endsAt;
    const isNew = last?.season.id !== season.id || ((kept.isSettled || hasEnded) && !isOver);
    if (!isNew && !hasEnded && kept.calendarEnd === season.endsAt) return last!;

    keptOf(player); // so that the changes are saved
    if (hasEnded) kept.isSettled = true;
    if (isNew) {
      kept.part = overTheWire({ ...fresh(player, season), season }) as T & { readonly season: Season };
      kept.isSettled = isOver; // who comes in a pause has not taken part
      if (last) handOn?.(player, last, kept.part);
    } else if (kept.calendarEnd !== season.endsAt) Object.assign(last!, { season }); // the event was switched on beyond its calendar
    kept.calendarEnd = season.endsAt;
    if (hasEnded) onEnd?.(player, last);
    return kept.part!;
  }
  const partOf = Object.assign((player: Player) => current(player, keptOf(player)), {
    peek: (player: Player) => current(player, keptOf.peek(player) as Kept),
    touch: keptOf.touch,
  });
  if (onEnd) for (const event of [LoggedIn, FlagsTurned]) hears(event, (player) => player.kept.has(name) && partOf(player));
  return partOf;
}
