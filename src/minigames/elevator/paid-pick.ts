/**
 * An extra pick is paid first and confirmed then, and the page may close in between. This device remembers for which ride it was.
 *
 *   ordered ──delivered, now or later──▶ paid ──confirmed──▶ nothing
 */

import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { isRefusal } from '../../runtime/server.ts';
import { IGamerSettings } from '../../runtime/settings.ts';
import { Payments, recoveredPayments, settleOrder } from '../../store/api.ts';
import type { Payment } from '../../store/payments/api.ts';
import { confirmExtraPick, type Moved } from './moves.ts';
import type { GameState } from './server.ts';

const log = logger('Elevator', Category.FEATURE);

const key = 'elevator_extra_pick';
const noted = (gameId: string, stage: 'ORDERED' | 'PAID') => `${stage}:${gameId}`;

export const noteExtraPick = (host: Host, gameId: string, stage?: 'ORDERED' | 'PAID'): void =>
  host.get(IGamerSettings).set(key, stage && noted(gameId, stage));

/** Names the order of a pick. */
export const pickOf = (gameId: string): string => `lift pick ${gameId}`;

/** A payment that took longer has come after all. */
export function followLatePicks(host: Host): void {
  const hasCome = ({ extra }: Payment) => {
    const [stage, gameId] = host.get(IGamerSettings).get(key)?.split(/:(.*)/) ?? [];
    if (extra.pageType === 'SHINY_SHOW_EXTRA_PICK' && stage === 'ORDERED') noteExtraPick(host, gameId!, 'PAID');
  };
  host.on(host.get(recoveredPayments).replayed, hasCome);
  host.on(Payments.purchasedUnseen, hasCome);
}

/** True while a pick that was ordered for the ride is on its way. */
export async function isPickOnItsWay(host: Host, gameId: string): Promise<boolean> {
  if (host.get(IGamerSettings).get(key) !== noted(gameId, 'ORDERED')) return false;
  const order = await settleOrder(host, pickOf(gameId));
  if (order === 'delivered') noteExtraPick(host, gameId, 'PAID');
  return order === 'pending';
}

export async function confirmPaidPick(host: Host, gameId: string): Promise<Moved> {
  const moved = await confirmExtraPick(host, gameId, 'GEMS');
  noteExtraPick(host, gameId);
  return moved;
}

/** Confirms a pick that is paid already, so that nobody is asked to pay again. Nothing when there is none. */
export async function takePaidPick(host: Host, gameId: string, { isExtraPickPaid }: GameState): Promise<Moved | undefined> {
  if (!isExtraPickPaid && host.get(IGamerSettings).get(key) !== noted(gameId, 'PAID')) return undefined;
  try {
    return await confirmPaidPick(host, gameId);
  } catch (error) {
    if (!isRefusal(error)) throw error;
    log.warn(`The server knows of no paid pick for the ride ${gameId}`, error);
    noteExtraPick(host, gameId);
    return undefined;
  }
}
