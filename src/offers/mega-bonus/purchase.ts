/** The golden spin is for sale on the wheel itself: its wedges follow the option that the player looks at. */

import { busy } from '../../framework/popups/busy.ts';
import { covered } from '../../framework/popups/waiting.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { TransactionSourceType } from '../../runtime/server/kinds.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { lastOfferPopup, sellOnScreen } from '../../store/bonus-sale/api.ts';
import { getBenefitOfSku, getPaymentPageByType, type PageOption, type PaymentPage } from '../../store/pages/api.ts';
import { getAdditionalData } from '../../store/rewards/api.ts';
import { type GoldenSpinAction, goldenSpinActionsEvent, userBuyActionEvent } from './analytics.ts';
import { finalWedges, showIntro } from './intro.ts';
import { GoldenSpinItem } from './server.ts';
import type { MegaBonusConfigurationRequest, MegaBonusFlowResult, MegaBonusService } from './service.ts';
import { GoldenSpinFeatureIcon, type WheelScreen } from './wheel-screen.ts';

const log = logger('GoldenSpinPurchase', Category.FEATURE | Category.PAYMENTS);

interface GoldenSpinPurchaseFlowResult {
  readonly flowResult: MegaBonusFlowResult;
  readonly purchasedOptionId: number;
}

const AreYouSurePopup = lastOfferPopup('MegaBonus/AreYouSure/scenePopup@.object', GoldenSpinFeatureIcon);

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

/** For testers: whatever they tap, nothing is sold. */
export async function testAreYouSurePopup(host: Host): Promise<void> {
  const page = await getPaymentPageByType(host, 'GOLDEN_SPIN');
  if (page) await host.show(AreYouSurePopup, { option: page.firstOption, maxWin: 50_000_000 });
}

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

  const sold = await sellOnScreen(host, {
    page,
    first: current,
    source: 'GOLDEN_SPIN',
    leavingSource: leaving,
    view,
    async selected(option) {
      current = option;
      tell('PAYMENT_FLOW_OPTION_SELECTED');
      const now = model();
      if (!now) return;
      const wedges = await finalWedges(host, service, now);
      if (current !== option) return; // the player looks at another one by now
      screen.setWheelWedges(wedges);
      await Promise.all([screen.showDynamicBackgrounds('GOLDEN_SPIN'), screen.showWedgesValueMultiplyingAnimation()]);
    },
    async wantsAfterAll(option) {
      userBuyActionEvent(host, leaving);
      tell('PAYMENT_FLOW_CLOSE_CLICKED');
      tell('ARE_YOU_SURE_POPUP_OPENED');
      const maxWin = Math.max(...screen.values.map(({ amount }) => amount));
      const isSold = (await host.show(AreYouSurePopup, { option, maxWin })) === 'BUY';
      tell(isSold ? 'ARE_YOU_SURE_POPUP_BUY_CLICKED' : 'ARE_YOU_SURE_POPUP_CLOSE_CLICKED');
      return isSold;
    },
  });
  return sold ? ended('COMPLETED', sold.option?.optionId) : ended('CANCELED');
}
