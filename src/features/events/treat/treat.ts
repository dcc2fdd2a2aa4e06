import type { Host } from '../../../runtime/host.ts';
import { liveBy, untold, updating } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { buy, DEFAULT_OFFER_TRIGGER } from '../../../store/api.ts';
import { getPaymentPageByType, type PageOption } from '../../../store/pages/api.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import type { XTreatMomentumStatus } from './api.ts';
import { TreatServer } from './server.ts';

const log = logger('XTreatMomentumStatusCommand', Category.FEATURE);

/** The treats as the server knows them, by their type; nothing where there are none. They change with each day. */
export const treatOf = liveBy(
  {
    path: 'treats',
    ask: async (host: Host, { treatType }: { treatType: string }) => (await host.ask(TreatServer.state, { treatType })).state,
  },
  { growsWithPlayer: true, movedByPurchases: true, freshUntil: (now) => now?.currentPeriod.endsAt ?? Infinity },
);

export async function momentumStatus(host: Host, treatType: string): Promise<XTreatMomentumStatus> {
  try {
    return (await host.ask(treatOf({ treatType })))?.currentPeriod.momentumStatus ?? 'UNKNOWN';
  } catch (error) {
    if (!host.ended) log.error(`Exception happened on checking momentum for ${treatType} treat.`, error);
    return 'UNKNOWN';
  }
}

/** Pays the treat of the day: nothing where it has been taken already, here or in the daily dashes. */
export const claim = async (host: Host, treatType: string): Promise<readonly Sku[]> => {
  const { rewards } = await host.ask(
    updating(treatOf({ treatType }), TreatServer.claim, ({ state }) => state ?? untold),
    { treatType },
  );
  return rewards;
};
/** Begins anew with the first day. */
export const startOver = (host: Host, treatType: string): Promise<unknown> =>
  host.ask(
    updating(treatOf({ treatType }), TreatServer.reset, ({ state }) => state ?? untold),
    { treatType },
  );

/** What it costs to go on with a lost streak; nothing where that is not for sale. */
export const continueOption = async (host: Host): Promise<PageOption | undefined> =>
  (await host.attempt(getPaymentPageByType(host, 'X_TREAT_STREAK')))?.firstOption;

/** Answers whether the streak goes on. */
export async function continueStreak(host: Host, treatType: string, option: PageOption): Promise<boolean> {
  const { outcome } = await buy(host, option, { source: 'X_TREAT_STREAK', refill: { GEMS: DEFAULT_OFFER_TRIGGER } });
  const now = await host.attempt(host.get(treatOf({ treatType })).refresh());
  return outcome === 'delivered' || outcome === 'pending' || (now !== undefined && now.currentPeriod.momentumStatus !== 'LOST');
}
