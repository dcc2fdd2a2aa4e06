import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { int, list } from '../../runtime/record.ts';
import { get, isOutOfReach, message, server } from '../../runtime/server.ts';
import { Signal } from '../../runtime/signal.ts';
import { cashbackFrom, type CashbackInfo, CashbackRecord, type CashbackStatus, noCashbacks, statusFrom } from './status.ts';

const log = logger('Cashback', Category.FEATURE);

export const CashbackServer = server('stage_data:cashback_service_path', {
  status: get('status', { gameId: int }, { cashbacks: list(CashbackRecord) }),
});
export const CashbackChanged = message('CASHBACK_CHANGED', { cashback: CashbackRecord });

/** One of the player's cashbacks has begun, ended or grown. */
export const cashbackStatusChanged = perSession((session) => {
  const changed = new Signal<CashbackInfo>();
  session.on(CashbackChanged, ({ cashback }) => changed.emit(cashbackFrom(cashback)));
  return changed;
});

/** Nothing when the server says no. It fails while that is out of reach. */
export async function loadCashbackStatus(host: Host, gameId: number): Promise<CashbackStatus | undefined> {
  try {
    return statusFrom((await host.ask(CashbackServer.status, { gameId })).cashbacks, gameId);
  } catch (error) {
    if (host.ended || isOutOfReach(error)) throw error;
    log.warn('The cashbacks have not come', error);
    return undefined;
  }
}

/** The empty status when the server has none, or can't be asked. */
export const getCashbackStatus = async (host: Host, gameId: number): Promise<CashbackStatus> =>
  (await host.attempt(loadCashbackStatus(host, gameId))) ?? noCashbacks;
