import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Observable } from '../../runtime/observable.ts';
import { type Field, num, or } from '../../runtime/record.ts';
import { saved } from '../../runtime/settings.ts';
import { type Tier, tierStates } from './api.ts';

const log = logger('PxsService', Category.FEATURE);

/** From the lowest to the highest. The programme numbers them from 1. */
const tiers = Object.keys(tierStates) as Tier[];
/** Any number is one of the tiers: a promotion can lift a player above the highest. */
export const normalize = (status: number): number => Math.min(Math.max(Math.trunc(status) || 1, 1), tiers.length);
const status: Field<number> = (raw, at) => normalize(or(num, 1)(raw, at));

/** What was last known of the player, until the programme answers. */
export const LoyaltySettings = saved({ 'Loyalty.SocialStatus': status });

const attemptsBeforeMaintenance = 3;
/** After a failed attempt, by its number; from then on always the last. */
const waits = [0, 0, 0, 10_000, 10_000, 30_000];

/** Whether the partner's programme can be used now, and how high the player stands in it. */
class PxsService {
  readonly maintenance = new Observable(false);

  constructor(private readonly settings: { 'Loyalty.SocialStatus': number }) {}

  get socialStatus(): Tier {
    return tiers[this.settings['Loyalty.SocialStatus'] - 1]!;
  }
  setStatus(id: number): void {
    this.settings['Loyalty.SocialStatus'] = normalize(id);
  }

  /** Tries until it works, or until the host ends. */
  async initializeWidget(host: Host, tryInitialize: (host: Host) => Promise<boolean>): Promise<void> {
    for (let failed = 0; !(await tryInitialize(host));) {
      failed++;
      if (failed === attemptsBeforeMaintenance) {
        log.warn('The loyalty programme does not answer');
        this.maintenance.value = true;
      }
      const ms = waits[failed - 1] ?? waits.at(-1)!;
      if (ms > 0) await host.delay(ms);
    }
    this.maintenance.value = false;
  }
}
export const pxsService = perSession((session) => new PxsService(session.get(LoyaltySettings)));
