/*
 * Keeps the player's calendar and collects from it. Answers to both requests pass through checked,
 * so a calendar that makes no sense is never kept.
 */
import type { Host } from '../../runtime/host.ts';
import { live, untold, updating } from '../../runtime/live.ts';
import type { Sku } from '../../store/rewards/api.ts';
import { type Bonus, type Calendar, DailyTreatServer, isValidCalendar } from './server.ts';

const checked = ({ calendar }: { readonly calendar: Parameters<typeof isValidCalendar>[0] }): Calendar | undefined =>
  isValidCalendar(calendar) ? calendar : undefined;

/**
 * A moment that is missing or 0 counts as Infinity, so that the other one decides.
 */
const changesAt = ({ nextBonusCreateTs, expirationDateTime }: Calendar) =>
  Math.min(nextBonusCreateTs || Infinity, expirationDateTime || Infinity); // no other bonus comes on the last day

/** The player's calendar; nothing while there is none. */
export const treats = live(
  { ask: async (host: Host) => checked(await host.ask(DailyTreatServer.calendar)) },
  { growsWithPlayer: true, freshUntil: (calendar) => (calendar ? changesAt(calendar) : Infinity) },
);

/**
 * Looks for a calendar before checking it, since checked would log a missing one as an error.
 */
const collect = updating(treats, DailyTreatServer.collect, (answer) => (answer.calendar ? checked(answer) : undefined) ?? untold);

export const collectTreat = async (host: Host, { bonusIndex }: Bonus): Promise<Sku[]> => (await host.ask(collect, { bonusIndex })).rewards;
