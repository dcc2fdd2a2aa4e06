import type { Host } from '../../runtime/host.ts';
import { logEvent } from '../../runtime/server.ts';
import { SkuId, type TransactionSourceType } from '../../runtime/server/kinds.ts';

type StartFailure = 'START_GAME_REQUEST_FAILED' | 'CREATION_FLOW_STOPPED';

/** What analytics hears of a game, from its start to the boards that it sells. */
export const events = (host: Host) => ({
  gameStartFail: (reason: StartFailure, game_id: string) => logEvent(host, 'PACHINKO_GAME_START_FAIL', { reason, game_id }),
  gameStartSuccess: (game_id: string) => logEvent(host, 'PACHINKO_GAME_START_SUCCESS', { game_id }),
  gameResultPopupFailed: (game_id: string) =>
    logEvent(host, 'PACHINKO_GAME_RESULT_POPUP_FAILED', { reason: 'CREATION_FLOW_STOPPED', game_id }),
  multiOptionBuyClicked: (option: number, game_id: string) =>
    logEvent(host, 'PACHINKO_MULTI_OPTION_BUY_CLICKED', { option: String(option), game_id }),
  multiOptionCloseButtonClicked: (game_id: string) => logEvent(host, 'PACHINKO_MULTI_OPTION_CLOSE_CLICKED', { game_id }),
  startTransaction: (source: TransactionSourceType) => logEvent(host, 'PACHINKO_START_TRANSACTION', { source }),
  purchaseImpressionFailed: (dialog: string) => logEvent(host, 'PACHINKO_PURCHASE_IMPRESSION_FAILED', { dialog }),
  impressionSuccess: (cost: number, detail: string) =>
    logEvent(host, 'PACHINKO_PURCHASE_IMPRESSION_SUCCESS', { sku_id: SkuId.PACHINKO, cost: String(cost), detail }),
});
