import { msBefore1970 } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { live, untold, updating } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { shareOf } from '../../../runtime/numbers.ts';
import type { ClubV2StatusResponse } from './api.ts';
import { type BenefitType, ClubChanged, ClubServer, type ClubV2Info } from './server.ts';

const log = logger('ClubV2', Category.FEATURE);

/**
 * The three classes of members, with what the player has reached: `arena.ts` shows them. What the club is, for those outside as
 * well, its rules, missions and machines, is `glimClub` in `pages/glim-club.ts`, and has a popup of its own.
 *
 * Midnight at which a month of membership may end makes it old; the server tells of everything else.
 */
export const club = live(ClubServer.info, {
  movedBySpins: true,
  movedByPurchases: true,
  freshUntil: ({ status }) => (status.currentLevel > 0 ? status.expirationTs : Infinity),
  follow: (now, session) => session.on(ClubChanged, (info) => now.set(info)),
});
export const collectAction = updating(club, ClubServer.collect, ({ info }) => info ?? untold);
const markSeen = updating(club, ClubServer.seen, (info) => info ?? untold);

/** The arena is open: what it shows is not new any more. */
export async function maybeRemoveRedDotIndication(host: Host): Promise<void> {
  if ((await host.ask(club)).hasRedDotActions) await host.ask(markSeen);
}

export const isInClub = ({ status }: Pick<ClubV2Info, 'status'>): boolean => status.currentLevel > 0;

/** Whoever has left the club has points on the way to come back, but no prize. */
export const isFinalPrizeReached = ({ status, pointsBar: { points, threshold } }: Pick<ClubV2Info, 'status' | 'pointsBar'>): boolean =>
  status.currentLevel > 0 && threshold > 0 && points >= threshold;

/** How full the bar is, from 0 to 1. */
export const progressOf = ({ points, threshold }: ClubV2Info['pointsBar']): number => shareOf(points, threshold);

/** Players outside see what the first class would bring them. */
export const classOf = ({ classes, status }: ClubV2Info, ahead = 0): ClubV2Info['classes'][number] | undefined =>
  classes.find(({ level }) => level === Math.max(1, status.currentLevel) + ahead);

/** By how much the player's class raises something, in percent; for those outside, what the first class would bring. */
export const percentOf = (info: ClubV2Info, benefit: BenefitType): number =>
  classOf(info)?.benefits.find(({ type }) => type === benefit)?.percent ?? 0;

export const statusResponse = ({ status, hasRedDotActions }: ClubV2Info): ClubV2StatusResponse => ({
  expirationTs: status.expirationTs + msBefore1970,
  inClub: status.currentLevel > 0,
  redDotIndication: hasRedDotActions,
});

export function getClubV2PopupTitleKey(level: number, isMaintain = false): string {
  const kind = isMaintain ? 'maintain' : 'upgrade';
  if (level === 0) log.warn(`${isMaintain ? 'Maintain' : 'Upgrade'} popup title for level 0 is not supported`);
  return `${kind}_popup_${level <= 1 ? 'standard' : level === 2 ? 'deluxe' : 'supreme'}_title`;
}
