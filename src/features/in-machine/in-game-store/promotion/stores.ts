import { isServed } from '../../../../runtime/bus.ts';
import type { CurrencyId, PaymentPageType, TransactionSourceType } from '../../../../runtime/server/kinds.ts';
import { MachineCalendar } from '../../machine-calendar/api.ts';
import type { StoreKind } from '../store.ts';
import {
  funPointsPositions,
  type Positions,
  type Promotion,
  PromotionStoreModel,
  starPointsPositions,
  updateButtonsParams,
} from './model.ts';
import { promotionPopup } from './popup.ts';

function promotionStore(
  storeId: string,
  coin: CurrencyId,
  positions: Positions,
  pageType: PaymentPageType & TransactionSourceType,
  asksBeforeGems: boolean,
): StoreKind<PromotionStoreModel> {
  const Popup = promotionPopup(`StoreModule/${storeId}/game/scene@.object`, pageType, { asksBeforeGems });
  return {
    storeId,
    pageTypes: [pageType],
    currencies: [coin, 'GEMS'],
    buildStoreModel(offers, balances) {
      const model = new PromotionStoreModel(offers, balances, coin, positions);
      return model.offerOf('FUN_TIME_FUN_POINTS') && model.offerOf('GAME_CRAZE_FUN_POINTS') && model;
    },
    updateButtonsParams,
    delivered: (host, { extra }) => host.publish(MachineCalendar.promotionBought, { promotion: extra.offerId as Promotion }),
    async show(host, visit) {
      const isLeft = (await host.show(Popup, visit)) === 'BACK';
      if (isLeft && isServed(host, MachineCalendar.open)) await host.ask(MachineCalendar.open);
    },
  };
}

export const funPointsStore = promotionStore('FunPointsStore', 'FUN_POINTS', funPointsPositions, 'FUN_POINTS_STORE', true);
export const starPointsStore = promotionStore('StarPointsStore', 'STAR_COINS', starPointsPositions, 'STAR_POINTS_STORE', false);
