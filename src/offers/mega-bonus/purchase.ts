/** The golden spin is for sale on the wheel itself: its wedges follow the option that the player looks at. */
import { back, build, busy, closes, covered, holder, label, popup } from '../../framework/view.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { TransactionSourceType } from '../../runtime/server/kinds.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { Signal } from '../../runtime/signal.ts';
import { buy, Payments } from '../../store/api.ts';
import { showOfferBox } from '../../store/offer-box/api.ts';
import { getBenefitOfSku, getPaymentPageByType, type PageOption, type PaymentPage, paymentPageEvents } from '../../store/pages/api.ts';
import { getAdditionalData } from '../../store/rewards/api.ts';
import { buyButtonParts, showOptionPrice } from '../../store/selling/api.ts';
import { type GoldenSpinAction, goldenSpinActionsEvent, userBuyActionEvent } from './analytics.ts';
import { showIntro } from './intro.ts';
import { GoldenSpinItem } from './server.ts';
import type { MegaBonusConfigurationRequest, MegaBonusFlowResult, MegaBonusService } from './service.ts';
import { formatRewardAmount } from './values.ts';
import { GoldenSpinFeatureIcon, type WheelScreen } from './wheel-screen.ts';

const log = logger('GoldenSpinPurchase', Category.FEATURE | Category.PAYMENTS);

export interface GoldenSpinPurchaseFlowResult {
  readonly flowResult: MegaBonusFlowResult;
  readonly purchasedOptionId: number;
}

/** Before the offer is gone for good. */
export const AreYouSurePopup = popup(
  'MegaBonus/AreYouSure/scenePopup@.object',
  {
    ...buyButtonParts,
    buy: closes('buyBtn', 'BUY'),
    icon: holder('heroIcon'),
    win: label('maxWinTxt'),
    leave: closes('leaveBtn', 'LEAVE'),
  },
  async (view, { option, maxWin }: { option: PageOption; maxWin: number }, host) => {
    view.win.text = formatRewardAmount(maxWin);
    await Promise.all([build(host, GoldenSpinFeatureIcon, view.icon), showOptionPrice(host, view, option)]);
  },
);

const configurationOf = (option: PageOption): MegaBonusConfigurationRequest => {
  const sold = getBenefitOfSku(option, SkuId.GOLDEN_SPIN);
  return (sold && getAdditionalData(sold, GoldenSpinItem)) ?? { configurationId: -1 };
};

/** Stands for the golden spin that the server holds, whichever option it was. */
export const DEFAULT_GOLDEN_SPIN_OPTION_ID = 0;

const ended = (flowResult: MegaBonusFlowResult, purchasedOptionId = DEFAULT_GOLDEN_SPIN_OPTION_ID): GoldenSpinPurchaseFlowResult => ({
  flowResult,
  purchasedOptionId,
});

/** Offers the golden spin until it is bought, or given up twice. Where there is none for this player it counts as given up. */
export async function offerGoldenSpin(host: Host, screen: WheelScreen, service: MegaBonusService): Promise<GoldenSpinPurchaseFlowResult> {
  const page = await busy(host, (me) => getPaymentPageByType(me, 'GOLDEN_SPIN'));
  if (!page) return ended('CANCELED');
  const configurations = new Map(page.options.map((option) => [option.optionId, configurationOf(option)]));
  const refreshed = (await covered(host, () => service.refreshMegaBonusModels('GOLDEN_SPIN', false, configurations))) ?? 'CANCELED';
  if (refreshed !== 'COMPLETED') {
    log.error('Mega Bonus Golden spin refresh settings completed with error');
    return ended(refreshed);
  }
  return (await host.run((me) => sellGoldenSpin(me, screen, service, page))) ?? ended('CANCELED');
}

async function sellGoldenSpin(
  host: Host,
  screen: WheelScreen,
  service: MegaBonusService,
  page: PaymentPage,
): Promise<GoldenSpinPurchaseFlowResult> {
  const { view } = screen;
  const hasChoice = page.options.length > 1;
  const leaving: TransactionSourceType = hasChoice ? 'GOLDEN_SPIN_ARE_YOU_SURE_MULTI_OPTIONS' : 'GOLDEN_SPIN_ARE_YOU_SURE';
  const tell = (action: GoldenSpinAction) => hasChoice && goldenSpinActionsEvent(host, action, current.optionId);
  let current = page.options.find(({ optionId }) => optionId === page.options.length) ?? page.firstOption;
  const model = () => service.getMegaBonusModel('GOLDEN_SPIN', current.optionId);

  screen.setKind('GOLDEN_SPIN');
  if ((await showIntro(host, screen, service, model()!)) !== 'COMPLETED') {
    log.error('Mega Bonus intro was interrupted with error');
    return ended('INTERRUPTED_WITH_ERROR');
  }
  host.start(() => screen.showDynamicBackgrounds('GOLDEN_SPIN'));

  const wanted = new Signal<PageOption>();
  const select = async (option: PageOption) => {
    if (option === current) return;
    current = option;
    tell('PAYMENT_FLOW_OPTION_SELECTED');
    const wedges = model()?.settings.wedges;
    if (!wedges) return;
    screen.setWheelWedges(wedges);
    await Promise.all([screen.showDynamicBackgrounds('GOLDEN_SPIN'), screen.showWedgesValueMultiplyingAnimation()]);
  };
  view.singleOffer.visible = !hasChoice;
  if (hasChoice) {
    const [small = 0, middle = 0, ...big] = page.options.map(({ optionId }) => optionId);
    const layout = { small: [small], middle: [middle], big, selectedOptionId: current.optionId };
    const box = await showOfferBox(host, view.offerHolder, page, layout);
    box.selected.watch(host, (option) => host.start(() => select(option)));
    host.on(box.buyButtonClicked, (option) => wanted.emit(option));
  } else {
    await showOptionPrice(host, view, current);
    host.on(view.buy.tapped, () => wanted.emit(current));
  }

  /** One that was paid earlier may be delivered just now. */
  let isRecovered = false;
  const recovered = new Signal();
  host.on(Payments.purchaseRecovered, ({ extra }) => {
    if (extra.pageType !== 'GOLDEN_SPIN') return;
    isRecovered = true;
    recovered.emit();
  });
  const purchase = async (option: PageOption, source: TransactionSourceType): Promise<GoldenSpinPurchaseFlowResult | undefined> => {
    const { outcome, transactionId } = await buy(host, option, { source, popups: 'NO_SUCCESS_POPUP' });
    if (outcome === 'delivered') {
      paymentPageEvents(host).completed(option, source, transactionId);
      return ended('COMPLETED', option.optionId);
    }
    if (isRecovered) {
      log.info('Payment cancelled by recovery');
      return ended('COMPLETED');
    }
    if (outcome !== 'closed') log.warn('Purchase failed');
    // Paid, but not delivered: the lobby plays it when it comes, and nobody pays twice.
    return outcome === 'pending' ? ended('CANCELED') : undefined;
  };

  view.offer.state = 'Show';
  host.own(() => void (view.offer.state = 'Hide'));
  for (;;) {
    view.close.state = 'Up';
    const [what, chosen] = isRecovered
      ? (['recovered', undefined] as const)
      : await host.choice({ wanted, recovered, close: view.close.tapped, back });
    view.close.state = 'Empty';
    if (what === 'recovered') return ended('COMPLETED');
    if (what === 'wanted') {
      const result = await purchase(chosen, 'GOLDEN_SPIN');
      if (result) return result;
      continue;
    }
    paymentPageEvents(host).canceled('GOLDEN_SPIN', '');
    userBuyActionEvent(host, leaving);
    tell('PAYMENT_FLOW_CLOSE_CLICKED');
    tell('ARE_YOU_SURE_POPUP_OPENED');
    const maxWin = Math.max(...screen.values.map(({ amount }) => amount));
    if ((await host.show(AreYouSurePopup, { option: current, maxWin })) !== 'BUY') {
      tell('ARE_YOU_SURE_POPUP_CLOSE_CLICKED');
      return ended('CANCELED');
    }
    tell('ARE_YOU_SURE_POPUP_BUY_CLICKED');
    const result = await purchase(current, leaving);
    if (result) return result;
  }
}
