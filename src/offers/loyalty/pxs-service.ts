import { IGameSession } from '../../net/session.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { mapped, Observable, type Watchable } from '../../runtime/observable.ts';
import { latest } from '../../runtime/turns.ts';
import { type Tier, tiers } from './api.ts';
import { loyaltyService } from './loyalty-service.ts';
import { type Kestrune, kestrune, KestruneError } from './widget-client.ts';

const log = logger('PxsService', Category.FEATURE | Category.SOCIAL);

const attemptsBeforeMaintenance = 3;
/** After a failed attempt, by its number; from then on always the last. */
const waits = [0, 0, 0, 10_000, 10_000, 30_000];
/** The server needs a while to count the points of a purchase. */
const countingMs = 5000;

/** Whether the partner's programme can be used now, and what it knows of the player. */
export class PxsService {
  readonly maintenance = new Observable(false);
  readonly initialized = new Observable(false);

  /** After something that may have brought points. A new call begins the wait anew. */
  readonly updateLoyaltyStatus: () => Promise<void>;

  constructor(
    private readonly session: Host,
    private readonly kestrune: Kestrune,
  ) {
    this.updateLoyaltyStatus = latest(session, (me) => this.#updateStatus(me));
  }

  /** Every login tells whether the programme is on. */
  get state(): Watchable<boolean> {
    const logins: Watchable<void> = { watch: (life, see) => (life.on(this.session.get(IGameSession).renewed, see), see()) };
    return mapped(logins, () => this.enabled);
  }
  get enabled(): boolean {
    return this.session.get(IGameSession).loginResponse.pxs_state ?? false;
  }

  /** Tries until it works, or until the host ends. */
  async initializeWidget(host: Host): Promise<void> {
    for (let failed = 0; !(await this.#tryInitialize(host));) {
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

  async #tryInitialize(host: Host): Promise<boolean> {
    try {
      await this.kestrune.retrieveData(host);
      return (this.initialized.value = true);
    } catch (error) {
      if (host.ended) throw error;
      log.warn('The loyalty programme could not be initialized', error);
      return false;
    }
  }

  async retrieveKestruneData(): Promise<void> {
    if (!this.initialized.value) return;
    try {
      await this.kestrune.retrieveData(this.session);
    } catch (error) {
      log.warn(`Kestrune widget retrieve data action is ${error instanceof KestruneError ? 'failed' : 'canceled'}`, error);
    }
  }

  async #updateStatus(host: Host): Promise<void> {
    log.trace('Updating loyalty status');
    if (!this.enabled) return log.trace('PXS is not enabled');
    try {
      await host.delay(countingMs);
    } catch {
      return log.trace('Update loyalty status canceled');
    }
    await Promise.all([
      this.kestrune.retrieveData(host).catch((error: unknown) => host.ended || log.warn('Failed to run PXS Widget update', error)),
      this.session.get(loyaltyService).update(true),
    ]);
  }

  /** What a benefit is worth in each tier. */
  updatePercentsValues(percents: Map<Tier, number>, benefit: string): void {
    const loyalty = this.session.get(loyaltyService);
    for (const tier of tiers) percents.set(tier, loyalty.getBenefitRealValueForStatus(tier, benefit));
  }
}
export const pxsService = perSession((session) => new PxsService(session, session.get(kestrune)));
