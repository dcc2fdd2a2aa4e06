import type { Host } from '../../runtime/host.ts';
import { logEvent } from '../../runtime/server.ts';
import type { TransactionSourceType } from '../../runtime/server/kinds.ts';

export const megaBonusErrorEvent = (host: Host, bonusType: string, message: string): void =>
  logEvent(host, 'MEGA_BONUS_ERROR', { bonus_type: bonusType, error_message: message });

export type GoldenSpinAction =
  | 'PAYMENT_FLOW_OPTION_SELECTED'
  | 'PAYMENT_FLOW_CLOSE_CLICKED'
  | 'ARE_YOU_SURE_POPUP_OPENED'
  | 'ARE_YOU_SURE_POPUP_BUY_CLICKED'
  | 'ARE_YOU_SURE_POPUP_CLOSE_CLICKED';

export const goldenSpinActionsEvent = (host: Host, action: GoldenSpinAction, optionId: number): void =>
  logEvent(host, 'GOLDEN_SPIN_ACTION', { action, option_id: String(optionId) });

export const userBuyActionEvent = (host: Host, source: TransactionSourceType): void => logEvent(host, 'GOLDEN_SPIN_BUY_ACTION', { source });
