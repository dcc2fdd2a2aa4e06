import { type Host, perSession } from '../../runtime/host.ts';
import { insist } from '../../runtime/insist.ts';
import { Category, logger } from '../../runtime/log.ts';
import { int, list, or } from '../../runtime/record.ts';
import { isOutOfReach } from '../../runtime/server.ts';
import { type PaymentPageType, paymentPageTypes } from '../../runtime/server/kinds.ts';
import { config } from '../../runtime/settings.ts';
import { Signal } from '../../runtime/signal.ts';
import { inTurn } from '../../runtime/turns.ts';
import { playerGrew } from '../../runtime/wallet.ts';
import { askForPaymentPageById } from '../../store/pages/api.ts';
import { featureTypeOf, type GroupState, groupStateText, PersonalOffer } from './offer.ts';
import { type OfferRecord, OffersServer } from './server.ts';

const log = logger('PersonalOffersService', Category.PAYMENTS);

export const OffersConfig = config({
  PERSONAL_OFFERS_SUPPORTED_PAGE_TYPES: list(int),
  PERSONAL_OFFERS_PAGE_REFRESH_TIMEOUT_MIN: or(int, 15),
});
export const isOfferPaymentPageType = (host: Host, type: PaymentPageType): boolean =>
  host.get(OffersConfig).PERSONAL_OFFERS_SUPPORTED_PAGE_TYPES.includes(paymentPageTypes[type]);

const mostUrgentFirst = (a: PersonalOffer, b: PersonalOffer) => b.record.offerPriority - a.record.offerPriority || a.endTime - b.endTime;

/**
 * The player's offers. No failure of the server leaves this class: it gives a neutral answer. What got none is asked again later,
 * and the offers that it brings count as always.
 */
class PersonalOffersService {
  /** With the new offers after a trigger, and with all of them otherwise. */
  readonly activeOffersChanged = new Signal<readonly PersonalOffer[]>();
  /** Their pages or their counts are new, or one was turned down. */
  readonly publishedOffersChanged = new Signal();
  readonly offerGroupStateChanged = new Signal<GroupState>();
  #active: PersonalOffer[] = [];
  readonly #updatePages;
  /** The last question of each kind, for as long as it goes on. */
  readonly #questions = new Map<string, Host>();

  constructor(private readonly session: Host) {
    this.#updatePages = inTurn(session, async (me, wanted: (offer: PersonalOffer) => boolean, reason: string) => {
      const wanting = this.#active.filter(wanted);
      if (wanting.length === 0) return;
      log.info(`Updating ${wanting.length} payment pages of offers: ${reason}`);
      const loading = wanting.map(async (offer) => {
        const wasOld = offer.isPageOld;
        offer.isPageOld = false; // unless the player grows meanwhile
        try {
          offer.paymentPage = (await askForPaymentPageById(me, offer.record.paymentPageId)) ?? offer.paymentPage;
          offer.isPublished = offer.canBeShown = true;
        } catch (error) {
          offer.isPageOld ||= wasOld;
          throw error;
        }
      });
      await Promise.allSettled(loading);
      this.publishedOffersChanged.emit();
      await Promise.all(loading);
    });
    session.on(session.get(playerGrew), () => this.#active.forEach((offer) => (offer.isPageOld = true)));
  }

  get allActiveOffers(): PersonalOffer[] {
    return this.#active.filter(({ isExpired }) => !isExpired);
  }
  /** Without those whose pages are still on their way. */
  get publishedOffers(): PersonalOffer[] {
    return this.allActiveOffers.filter(({ isPublished }) => isPublished);
  }
  get dealButtonOffer(): PersonalOffer | undefined {
    return this.allActiveOffers.find(
      ({ record, option, canBeShown, purchasesLeft }) =>
        option && canBeShown && purchasesLeft !== 0 && !record.takeOrLeave && !featureTypeOf(record),
    );
  }
  /** One that can still be bought. */
  getActiveOfferByTrigger(trigger: string): PersonalOffer | undefined {
    return this.allActiveOffers.find((offer) => offer.isFor(trigger) && offer.purchasesLeft !== 0);
  }
  getMultipleActiveOffersByTypes(types: readonly string[]): PersonalOffer[] {
    return this.allActiveOffers.filter(({ record }) => types.includes(record.offerTypeId));
  }
  getActiveGroupedOffers(): PersonalOffer[] {
    return this.allActiveOffers.filter(({ isGrouped }) => isGrouped);
  }

  async triggerOffers(trigger: string, offerTypes: readonly string[] = []): Promise<boolean> {
    if (!trigger || trigger === 'UNKNOWN') return (log.info('Unable to trigger offers: invalid trigger type'), false);
    const what = `trigger ${trigger} and offer types ${offerTypes.join(', ') || '*all*'}`;
    log.info(`Triggering offers by ${what} requested...`);
    let areThere = false;
    await this.#insist(what, async () => {
      const { offers } = await this.session.ask(OffersServer.trigger, { triggerId: trigger, offerTypeIds: [...offerTypes] });
      log.info(`Total offers created for ${what}: ${offers.length}`);
      areThere = await this.#triggered(offers, `${trigger} trigger`);
    });
    return areThere;
  }

  async triggerOfferByTemplateId(templateId: string): Promise<boolean> {
    log.info(`Triggering offer by template ID ${templateId} requested...`);
    let isThere = false;
    await this.#insist(`template ${templateId}`, async () => {
      const { offer } = await this.session.ask(OffersServer.triggerByTemplate, { templateId });
      isThere = offer !== undefined && (await this.#triggered([offer], `instant offer ${templateId}`));
    });
    return isThere;
  }

  async #triggered(records: readonly OfferRecord[], reason: string): Promise<boolean> {
    const living = this.allActiveOffers;
    const added = records
      .filter(({ offerId }) => offerId && !living.some((offer) => offer.offerId === offerId))
      .map((record) => new PersonalOffer(record));
    this.#active = [...living, ...added].sort(mostUrgentFirst);
    await this.#insist('new pages', () => this.#updatePages(({ paymentPage, isPageOld }) => !paymentPage || isPageOld, reason));
    if (added.length > 0) this.activeOffersChanged.emit(added);
    return records.length > 0 && records.every(({ offerId }) => offerId);
  }

  /** For whoever is about to show what they sell. After most levels nobody is. */
  renewOldPages(): Promise<void> {
    return this.#insist('old pages', () => this.#updatePages(({ isPageOld }) => isPageOld, 'the player has grown'));
  }

  /** Asks which offers there are, and for their pages. */
  refresh(reason: string): Promise<void> {
    return this.#insist('all offers', async () => {
      for (;;) {
        const before = this.#active;
        const { offers } = await this.session.ask(OffersServer.active);
        // Otherwise a trigger or a message has told something newer meanwhile.
        if (before === this.#active) return this.setActiveOffers(offers, reason);
      }
    });
  }

  async setActiveOffers(records: readonly OfferRecord[], reason: string): Promise<void> {
    const before = this.#active;
    const known = (record: OfferRecord) => before.find(({ offerId }) => offerId === record.offerId);
    this.#active = records.map((record) => known(record)?.update(record) ?? new PersonalOffer(record)).sort(mostUrgentFirst);
    await this.#insist('all pages', () => this.#updatePages(() => true, reason));
    if (records.length !== before.length || !records.every(known)) this.activeOffersChanged.emit(this.allActiveOffers);
  }

  async cancelTakeOrLeaveOffer(offer: PersonalOffer | undefined): Promise<boolean> {
    const refuse = (why: string) => (log.warn(`Unable to cancel ${why}`), false);
    if (!offer) return refuse('an empty offer');
    if (!offer.record.takeOrLeave) return refuse(`offer because it's not Take Or Leave: ${String(offer)}`);
    if (offer.isCancelled) return refuse(`offer because it's already cancelled: ${String(offer)}`);
    log.info(`Cancelling offer ${String(offer)}...`);
    await this.#insist(`cancel ${offer.offerId}`, () => this.session.ask(OffersServer.cancel, { offerId: offer.offerId }));
    log.info(`Marking as cancelled offer ${String(offer)}`);
    offer.isCancelled = true;
    this.forgetOffer(offer, true);
    this.publishedOffersChanged.emit();
    return true;
  }

  async cancelTakeOrLeaveOfferByTrigger(trigger: string): Promise<void> {
    for (const offer of this.allActiveOffers)
      if (offer.isFor(trigger) && offer.record.takeOrLeave) await this.cancelTakeOrLeaveOffer(offer);
  }

  forgetOffer(offer: PersonalOffer | undefined, silent = false): void {
    if (!offer) return log.warn('Unable to forget an empty offer');
    const others = this.#active.filter(({ offerId }) => offerId !== offer.offerId);
    if (others.length === this.#active.length)
      return log.info(`Unable to forget offer because it was not found among active offers: ${String(offer)}`);
    log.info(`Forgetting offer ${String(offer)}...`);
    this.#active = others;
    if (!silent) this.activeOffersChanged.emit(this.allActiveOffers);
  }

  /** Its popup had nothing to show, such as no film: whoever offers it goes on to the next one. */
  passOver(offer: PersonalOffer): void {
    log.info(`Passing over offer that can't be shown: ${String(offer)}`);
    offer.canBeShown = false;
    this.publishedOffersChanged.emit();
  }

  setOfferGroupState(offer: PersonalOffer | undefined, state: GroupState | undefined): void {
    const unable = `Unable to update group state for offer ${String(offer)}`;
    if (!offer || !state) return log.warn(`${unable}: offer is empty (${!offer}) or group state is empty (${!state})`);
    if (!offer.isGrouped) return log.warn(`${unable}: offer is not grouped`);
    const known = offer.groupState;
    if (known?.offerId === state.offerId && known.purchasesLeft === state.purchasesLeft && known.endTime === state.endTime) return;
    log.info(`Updating group state for offer ${String(offer)} to ${groupStateText(state)}`);
    offer.groupState = state;
    this.offerGroupStateChanged.emit(state);
  }

  /** Comes back after the first try. Only the last question of a kind is asked again. */
  #insist(kind: string, ask: () => Promise<unknown>): Promise<void> {
    this.#questions.get(kind)?.end();
    const me = this.session.child();
    this.#questions.set(kind, me);
    return insist(me, () =>
      ask().catch((error: unknown) => {
        if (this.session.ended || isOutOfReach(error)) throw error;
        log.warn('The offers have not come', error);
      }),
    );
  }
}
export const personalOffers = perSession((session) => new PersonalOffersService(session));
