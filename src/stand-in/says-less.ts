import { isSameData } from '../runtime/same-data.ts';
import { overTheWire } from './over-the-wire.ts';
import type { Push } from './storage.ts';
import type { Manner } from './stranger.ts';

/** The messages that every server sends. Of all else the game must learn by asking. */
const everywhere = new Set([
  'cooldownReward.newSubscription',
  'collectibles.storage.cardsReceived',
  'TOKENS_RECEIVED',
  'MACHINE_CHALLENGE_UPDATED',
  'STORE_COUPON_APPLIED',
  'xhunt.stepsReceived',
  'dash-points-update',
  'dash-points-state-v2',
  'clans-bar.user-reached-eligibility-for-reward',
  'clans-rank.rank-change',
  'clans-rank.rank-reward',
  'players_matching.invitation_received',
  'players_matching.invitation_accepted',
  'social-streak.notification',
  'social-streak.arena-update',
  'chips.collecting.update.amount',
  'chips.collecting.update.Bexwold',
]);
const isSentEverywhere = (type: string) => everywhere.has(type) || /^external-games\..+\.created$/.test(type);
/** Whether a server in these manners keeps a message to itself. */
export const isKeptBack = ({ type, inRoom }: Push, manners: readonly Manner[]): boolean =>
  manners.includes('silent') && !inRoom && !isSentEverywhere(type);

/** Lists may be what is paid. */
const isState = (json: unknown): json is object =>
  typeof json === 'object' && json !== null && !Array.isArray(json) && Object.keys(json).length > 0;

/** What an action pays, without the states beside it that its service also tells to whoever asks. */
export function withoutStates(answer: unknown, told: readonly unknown[]): unknown {
  const sent = overTheWire(answer);
  if (!isState(sent)) return sent;
  const known = told.map(overTheWire);
  const states = [...known, ...known.flatMap((one) => (isState(one) ? Object.values(one) : []))].filter(isState);
  const isKnown = (part: unknown) => states.some((state) => isSameData(state, part));
  if (isKnown(sent)) return sent; // it pays nothing: the state is all that it has to say
  return Object.fromEntries(Object.entries(sent).filter(([, part]) => !isState(part) || !isKnown(part)));
}
