import { measure, PerformanceMonitoring } from '../../framework/app/performance-monitoring.ts';
import { ContactSupportPopup } from '../../framework/popups/contact-support.ts';
import { popup } from '../../framework/popups/popup.ts';
import { executeAction } from '../../framework/user-actions.ts';
import { bonusBoosters } from '../../lobby/bottom-bar/api.ts';
import { IGameSession } from '../../net/session.ts';
import { newId } from '../../runtime/base/bytes.ts';
import { answer, isServed } from '../../runtime/bus.ts';
import { clock, over } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { logEvent } from '../../runtime/server.ts';
import type { PaymentPageType } from '../../runtime/server/kinds.ts';
import { Signal } from '../../runtime/signal.ts';
import { latest } from '../../runtime/turns.ts';
import { playerGrew } from '../../runtime/wallet.ts';
import { words } from '../../runtime/words.ts';
import { flags } from '../../shell/flags.ts';
import { buy, DEFAULT_OFFER_TRIGGER, GlimStore, type GlimStoreResult, type GlimStoreTabType, type OpenGlimStoreRequest } from '../api.ts';
import { GlimBucks } from '../bucks/api.ts';
import { StoreCoupons } from '../coupons/api.ts';
import { paymentPageAnalytics, paymentPageEvents } from '../pages/analytics.ts';
import { canBePurchasedWithAlternativeCurrency, nextSaleEnd } from '../pages/page.ts';
import { Payments } from '../payments/events.ts';
import { composeResult, purchaseResultOf } from '../payments/results.ts';
import { collectRewards } from '../rewards/collect.ts';
import { TileEvents } from '../tiles/tile-view.ts';
import { actionOf, contentText, type OptionContent, type UserMessage } from '../tiles/tile.ts';
import { StoreOffers, storeOffers } from './api.ts';
import { collectStoreBonus, gridConfiguration, GridDataError, loadGrid, tabFeatures } from './data.ts';
import { contentsOf, type Grid, notExpired, storeSettings, tabTypes } from './grid.ts';
import { followTab, playBenefitBadge, showHeader } from './header.ts';
import { StoreTabs } from './tabs.ts';
import { teachTabs } from './tutorials.ts';
import { type MainPage, mainPageParts } from './views.ts';

const log = logger('GlimStorePopupController', Category.PAYMENTS);

const tabsOfActions: Partial<Record<string, GlimStoreTabType>> = {
  OPEN_BUY_COINS: 'COINS',
  STORE_BONUS_OPEN_BUY_COINS: 'COINS',
  OPEN_BUY_GEMS: 'GEMS',
  OPEN_GLIM_STORE_OFFERS: 'OFFERS',
  OPEN_GLIM_BUCKS_TAB: 'GLIM_BUCKS',
};

const [opening, reloading] = [{ transactionName: 'OpenStore' }, { transactionName: 'ReloadStore' }];

interface Visit {
  readonly request: OpenGlimStoreRequest;
  /** Asked for at the tap, so that it comes while the scene does. */
  readonly grid: Promise<Grid | undefined>;
  readonly pages: ReturnType<typeof paymentPageAnalytics>;
  /** The one that was open last, and the type of the page that it sells. */
  tab: GlimStoreTabType;
  pageType?: PaymentPageType | undefined;
  tell(event: string, tab: GlimStoreTabType): void;
}

const optionsOf = (grid: Grid, tab: GlimStoreTabType) => contentsOf(notExpired(grid, tab)).filter((content) => 'option' in content);

/** Nothing where nothing was paid, and the store stays open. */
async function buyTile(
  host: Host,
  { request, pages }: Visit,
  content: OptionContent,
  withLuckySpin: boolean,
): Promise<GlimStoreResult | undefined> {
  const { option, offer, paysWithBucks } = content;
  const { transactionSourceType: source = 'UNKNOWN', inAppId } = request;
  if (paysWithBucks && isServed(host, GlimBucks.offerPayment) && !(await host.ask(GlimBucks.offerPayment, { option }))) return undefined;
  const purchase = await buy(host, option, {
    source,
    params: { ...(inAppId && { inAppId }), ...(offer && { offerId: offer.offerId }), ...(!withLuckySpin && { withMgap: 'false' }) },
    ...(paysWithBucks && { payWith: 'GLIM_BUCKS' }),
    refill: { GEMS: DEFAULT_OFFER_TRIGGER },
  });
  if (purchase.outcome === 'closed' || purchase.outcome === 'failed') return undefined;
  if (purchase.status === 'COMPLETED') {
    pages.logPurchased(content.page, option.optionId, purchase.transactionId, offer?.templateId);
    paymentPageEvents(host).completed(option, source, purchase.transactionId, offer?.offerId);
  }
  const skuResults = purchase.outcome === 'delivered' ? option.benefits.flatMap(({ skuId }) => composeResult(option, skuId) ?? []) : [];
  return { ...purchaseResultOf(purchase, option), skuResults };
}

/** Nothing where the store stays open. */
function followMessage(host: Host, tabs: StoreTabs, message: UserMessage): GlimStoreResult | void {
  const { action = 'UNKNOWN' } = actionOf(message) ?? {};
  const tab = tabsOfActions[action];
  if (tab) return tabs.choose(tab);
  if (action === 'OPEN_STORE_COUPONS_ARENA') {
    log.info(`Opening Coupon Center after clicking on InApp ${message.id}...`);
    return host.publish(StoreCoupons.openCenter);
  }
  log.info(`Closing Glim Store after clicking on InApp ${message.id}...`);
  return { userMessageModel: message };
}

async function closeAfterGridError(host: Host, visit: Visit): Promise<GlimStoreResult> {
  log.warn('Closing Glim Store due to a grid data error');
  visit.tell('GLIM_STORE_OPEN_FAILED', storeSettings.defaultTab);
  if (!host.place?.isAlive) {
    log.warn(`Unable to show Contact Support popup: view context "${host.scope.tag}" is not alive`);
    return {};
  }
  await host.show(ContactSupportPopup, { title: words(host, 'store_closedTitle'), line: words(host, 'store_closedLine'), button: '' });
  return {};
}

/** Milliseconds: when a sale is over, its prices must go. */
const retryMs = 5000;

/** Whatever changes prices, offers or tabs brings a new grid. One that fails leaves the old one. */
function keepFresh(host: Host, tabs: StoreTabs) {
  const reload = latest(host, async (me, anew: boolean) => {
    measure(host, PerformanceMonitoring.startTransaction, reloading);
    try {
      const grid = await loadGrid(me, anew);
      log.info('Grid data reloaded. Refreshing Glim Store content...');
      tabs.update(grid, anew);
      me.publish(GlimStore.contentReloaded);
      return true;
    } catch (error) {
      if (!(error instanceof GridDataError)) throw error;
      log.warn(`Exception occurred when reloading grid data: ${error.message}`);
      return false;
    } finally {
      measure(host, PerformanceMonitoring.stopTransaction, reloading);
    }
  });
  host.on(StoreCoupons.applied, () => reload(true));
  host.on(host.get(IGameSession).renewed, () => reload(true));
  let features = tabFeatures(host).join();
  host.on(host.get(flags).changed, () => {
    const before = features;
    features = tabFeatures(host).join();
    return features !== before && reload(false);
  });
  host.on(host.get(storeOffers).changed, () => reload(false));
  const renewOffers = async (me: Host) => isServed(me, StoreOffers.renew) && me.ask(StoreOffers.renew);
  host.start(renewOffers);
  host.on(host.get(playerGrew), () => Promise.all([reload(false), renewOffers(host)])); // or shrunk: the club's extra coins may end
  host.on(host.get(bonusBoosters).changed, () => reload(false));
  host.on(Payments.refused, () => reload(false));
  const followSales = latest(host, async (me) => {
    const sold = tabTypes.flatMap((tab) => optionsOf(tabs.grid, tab)).map(({ option }) => option);
    await me.next(over(nextSaleEnd(sold)));
    while (!(await reload(false))) await me.delay(retryMs);
  });
  host.on(GlimStore.contentReloaded, () => host.start(() => followSales()));
  host.start(() => followSales());
  return reload;
}

async function runStore(view: MainPage, visit: Visit, host: Host): Promise<GlimStoreResult> {
  const {
    tab = storeSettings.defaultTab,
    hasGlimBucksReward = false,
    transactionSourceType: source = 'UNKNOWN',
    inAppId = '',
  } = visit.request;
  showHeader(host, view);
  if (!host.get(gridConfiguration).isKnown)
    log.info('Glim Store popup is ready but grid model is not. Waiting for grid model before showing...');
  const grid = await host.wait(visit.grid);
  measure(host, PerformanceMonitoring.stopSpan, { ...opening, spanName: 'Grid' });
  if (!grid) return closeAfterGridError(host, visit);

  log.info('Populating Glim Store popup with grid data...');
  const [events, done] = [new TileEvents(), new Signal<GlimStoreResult>()];
  const tabs = new StoreTabs(host, view, events, grid);
  tabs.choose(tab);
  visit.tell('GLIM_STORE_OPENED', tabs.active.value);
  measure(host, PerformanceMonitoring.stopTransaction, opening);
  tabs.active.watch(host, (now) => {
    visit.tab = now;
    const byPage = new Map(optionsOf(tabs.grid, now).map((content) => [content.page.pageId, content]));
    visit.pageType = [...byPage.values()][0]?.page.pageType;
    for (const { page, offer } of byPage.values()) visit.pages.logShown(page, offer?.templateId, { source, inAppId });
  });
  followTab(host, view, tabs);
  teachTabs(host, view, tabs, hasGlimBucksReward);
  host.start((me) => playBenefitBadge(me, view, grid.configuration.benefitBadge));
  const reload = keepFresh(host, tabs);
  host.on(GlimStore.stampPanelExpanded, () => void (view.stampCards.visible = true));
  if (!isServed(host, GlimStore.hasOptionFor))
    answer(GlimStore, {
      hasOptionFor: (_, { currencyId }) =>
        tabTypes.some((one) => optionsOf(tabs.grid, one).some(({ option }) => canBePurchasedWithAlternativeCurrency(option, currencyId))),
    })(host);

  host.on(events.messageClicked, (message) => {
    const result = followMessage(host, tabs, message);
    if (result) done.emit(result);
  });
  host.start(async (me) => {
    for (;;) {
      const [what, tapped] = await me.choice({ buy: events.buyClicked, bonus: events.bonusClicked });
      try {
        if (what === 'bonus') {
          if (await collectRewards(me, tapped.node, (session) => collectStoreBonus(session, tapped.content.bonus), {}))
            paymentPageEvents(me).collectStoreBonus();
          await reload(false);
          continue;
        }
        log.info(`Buy button clicked for tile ${contentText(tapped.content, tapped.tile.position)}`);
        const result = await buyTile(me, visit, tapped.content, tapped.withLuckySpin);
        if (!result) continue;
        log.info('Closing Glim Store after purchase...');
        return done.emit(result);
      } catch (error) {
        if (me.ended) return;
        me.report(error);
      }
    }
  });
  return host.next(done);
}

const StorePopup = popup('GlimStore/Popup/sceneMainPage@.object', mainPageParts, runStore, { showing: { fadeCoefficient: 0 } });

export async function openStore(host: Host, request: OpenGlimStoreRequest = {}): Promise<GlimStoreResult> {
  const { popupTrigger: trigger = 'UNKNOWN', activationSource = '' } = request;
  const [began, feature_name] = [clock.now(), storeSettings.trackingFeatureName];
  const tell = (event: string, tab: GlimStoreTabType) =>
    logEvent(host, event, { feature_name, tab, trigger, activation_source: activationSource, duration_ms: clock.now() - began });
  measure(host, PerformanceMonitoring.startTransaction, { ...opening, tags: { trigger } });
  measure(host, PerformanceMonitoring.startSpan, { ...opening, spanName: 'Grid' });
  const grid = loadGrid(host).catch((error: unknown) => void (error instanceof GridDataError || host.report(error)));
  const visit: Visit = {
    request,
    grid,
    tell,
    pages: paymentPageAnalytics(host, { guid: newId(), name: feature_name, trigger }),
    tab: request.tab ?? storeSettings.defaultTab,
  };
  const answered = await host.show(StorePopup, visit);
  measure(host, PerformanceMonitoring.stopTransaction, opening); // it may have been closed before it was there
  const result = typeof answered === 'object' ? answered : {};
  tell('GLIM_STORE_CLOSED', visit.tab);
  if (visit.pageType && !result.transactionId) paymentPageEvents(host).canceled(visit.pageType, request.transactionSourceType ?? 'UNKNOWN');
  host.publish(GlimStore.closed, result);
  const promised = result.userMessageModel && actionOf(result.userMessageModel);
  if (promised) await executeAction(host, { ...promised, id: result.userMessageModel!.id, source: 'IN_APP' });
  return result;
}
