/*
 * Asks the server about the welcome and keeps the answer for the session, where the popup and the
 * lobby window find it.
 */
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Observable } from '../../runtime/observable.ts';
import { endsIn, int, list, maybe, type Of, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';
import { Sku } from '../../store/rewards/api.ts';

const log = logger('DormantsManagement', Category.FEATURE);

const DormantInfo = {
  /** Until then the player is welcomed. */
  endTs: maybe(endsIn),
  rewards: list(Sku),
  machines: list({ machineId: int, fallbackIcon: text }),
};
/**
 * The server may leave the end out, but here it is required: loadDormantInfo stores only an answer
 * that has one.
 */
export interface DormantInfo extends Of<typeof DormantInfo> {
  readonly endTs: number;
}

export const DormantsServer = server('stage_data:dormants_service_path', {
  info: get('info', {}, { dormant: maybe(DormantInfo) }),
  collect: post('collect', {}, { rewards: list(Sku) }, { hasGuid: true }),
});

export const dormantInfo = perSession(() => new Observable<DormantInfo | undefined>(undefined));

/** Nothing for a player who has not been away, and when the server can't be asked. */
export async function loadDormantInfo(host: Host): Promise<void> {
  try {
    const { dormant } = await host.ask(DormantsServer.info);
    // Setting endTs once more tells the type checker that it is there.
    if (dormant?.endTs !== undefined) host.get(dormantInfo).value = { ...dormant, endTs: dormant.endTs };
  } catch (error) {
    // An ended host passes the error on, so that its caller stops too. Otherwise the stored value
    // stays as it was and the game goes on.
    if (host.ended) throw error;
    log.warn('The welcome has not come', error);
  }
}
