import { loyaltyTier } from '../../net/tier.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { live } from '../../runtime/live.ts';
import { Category, logger } from '../../runtime/log.ts';
import { clamp } from '../../runtime/numbers.ts';
import { type Field, flag, num, type Of, or } from '../../runtime/record.ts';
import { saved } from '../../runtime/settings.ts';
import { Signal } from '../../runtime/signal.ts';
import { playerGrew } from '../../runtime/wallet.ts';
import { type Tier, tiers } from './api.ts';
import { LoyaltyServer } from './server.ts';

const log = logger('LoyaltyService', Category.FEATURE);

/** Any number is one of the tiers: a promotion can lift a player above the highest. */
export const normalize = (status: number): number => clamp(Math.trunc(status) || 1, 1, tiers.length);
const status: Field<number> = (raw, at) => normalize(or(num, 1)(raw, at));

/** What was last known of the player, until the server answers. */
const Saved = {
  'Loyalty.SocialStatus': status,
  'Loyalty.StatusPoints': num,
  'Loyalty.IsStatusInitialized': flag,
  /** False from a change of the tier until the player has looked at the programme. */
  'Loyalty.StatusChangeHandled': or(flag, true),
  /** The tier before that change. */
  'Loyalty.OldSocialStatus': status,
};
const LoyaltySettings = saved(Saved);

const loyaltyStatus = live(LoyaltyServer.status);

/** How high the player stands in the programme, and what each tier is worth in the game. */
class LoyaltyService {
  readonly changed = new Signal();

  constructor(
    private readonly session: Host,
    private readonly settings: Of<typeof Saved>,
  ) {
    for (const key of ['Loyalty.SocialStatus', 'Loyalty.OldSocialStatus'] as const) settings[key] = normalize(settings[key]);
    this.#tell();
    session.get(loyaltyStatus).watch(session, ({ statusId, statusPoints }) => this.#take(normalize(statusId), statusPoints));
  }

  get socialStatus(): Tier {
    return tiers[this.settings['Loyalty.SocialStatus'] - 1]!;
  }
  get isMaintenance(): boolean {
    const now = this.session.get(loyaltyStatus);
    return now.isKnown && now.value.isMaintenance;
  }
  /** A change of the tier that the player has not looked at. */
  get hasNews(): boolean {
    return !this.settings['Loyalty.StatusChangeHandled'];
  }
  set hasNews(hasNews: boolean) {
    if (hasNews === this.hasNews) return;
    this.settings['Loyalty.StatusChangeHandled'] = !hasNews;
    this.changed.emit();
  }

  /** Unless forced, what is known is enough. */
  async update(isForced = false): Promise<void> {
    const now = this.session.get(loyaltyStatus);
    await (isForced ? now.refreshOrFail() : now.ready());
  }

  /** 0.25 is a quarter more. Nothing while the server has not answered. */
  getBenefitRealValueForStatus(tier: Tier, benefit: string): number {
    const now = this.session.get(loyaltyStatus);
    return (now.isKnown && now.value.benefits[benefit]?.[tiers.indexOf(tier)]) || 0;
  }

  #take(statusId: number, points: number): void {
    const [known, before] = [this.settings, this.settings['Loyalty.SocialStatus']];
    known['Loyalty.StatusPoints'] = points;
    if (known['Loyalty.IsStatusInitialized'] && statusId !== before) {
      log.info(`The player was ${tiers[before - 1]} and is ${tiers[statusId - 1]} now`);
      // Back where the player has last seen themselves, there is nothing to tell.
      const isOldNews = this.hasNews && statusId === known['Loyalty.OldSocialStatus'];
      if (!this.hasNews) known['Loyalty.OldSocialStatus'] = before;
      known['Loyalty.StatusChangeHandled'] = isOldNews;
      this.session.get(playerGrew).emit();
    }
    known['Loyalty.IsStatusInitialized'] = true;
    known['Loyalty.SocialStatus'] = statusId;
    this.#tell();
    this.changed.emit();
  }
  #tell(): void {
    this.session.get(loyaltyTier).value = {
      id: this.settings['Loyalty.SocialStatus'],
      name: this.socialStatus,
      statusPoints: this.settings['Loyalty.StatusPoints'],
    };
  }
}
export const loyaltyService = perSession((session) => new LoyaltyService(session, session.get(LoyaltySettings)));
