/** Hears of the boards that a player gets, wherever that happens. */

import { LevelRushRally } from '../../features/progression/level-rush-rally/api.ts';
import { LevelRush } from '../../features/progression/level-rush/api.ts';
import { Recovery, recoverable } from '../../features/shared/recovery/api.ts';
import { hasFlag } from '../../framework/feature.ts';
import type { Rank } from '../../framework/screen/interrupt.ts';
import { remoteResources } from '../../net/assets.ts';
import { answer } from '../../runtime/bus.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { inText, text } from '../../runtime/record.ts';
import { segments } from '../../runtime/server/flags.ts';
import type { PaymentPageType } from '../../runtime/server/kinds.ts';
import { Payments, recoveredPayments } from '../../store/api.ts';
import { getData, PachinkoRewards } from '../../store/rewards/api.ts';
import { GiftUserBonuses, rewardsOf, type UserBonus } from '../../store/user-bonuses/api.ts';
import { type Board, Pachinko } from './api.ts';
import { assets } from './theme.ts';

const log = logger('PachinkoTriggerService', Category.FEATURE);
const PACHINKO_RECOVER_TYPE = 'PACHINKO';

export interface ReceivedBoard {
  readonly boardId: string;
  readonly rank: Rank;
  /** As long as no ball has fallen, the player may play it another time. */
  readonly isOptional?: boolean;
}

export const boardsIn = (bonus: UserBonus): string[] =>
  rewardsOf(bonus).flatMap((sku) => {
    const board = getData(sku, 'pachinko');
    return board ? String(board.boardId) : [];
  });

const deluxePages = [
  'PACHINKO_DELUXE',
  'PACHINKO_HEAT_DELUXE',
  'PACHINKO_OPTIONS_1',
  'PACHINKO_OPTIONS_2',
  'PACHINKO_OPTIONS_3',
] as const satisfies PaymentPageType[];
const isDeluxePage = (type: string | undefined) => (deluxePages as readonly string[]).includes(type ?? '');

export function hearOfBoards(host: Host, receive: (board: ReceivedBoard) => unknown): void {
  const won = ({ boardId }: Board) => receive({ boardId: String(boardId), rank: 'reward' });
  const collected = (bonus: UserBonus) => Promise.all(boardsIn(bonus).map((boardId) => won({ boardId })));

  host.on(Recovery.publishRecoverableTypes, ({ recoverableTypes }) => {
    const boardId = recoverable(recoverableTypes, PACHINKO_RECOVER_TYPE);
    if (boardId === undefined || !hasFlag(host, segments.PACHINKO)) return undefined;
    log.info('Pachinko recovery received');
    return receive({ boardId, rank: 'recovery', isOptional: true });
  });
  host.on(Pachinko.deluxePurchaseRecovered, () => host.publish(Recovery.requestRecoveryFeaturesUpdate));
  host.on(host.get(recoveredPayments).replayed, ({ extra }) => {
    if (isDeluxePage(extra.pageType)) host.publish(Pachinko.deluxePurchaseRecovered);
    if (extra.pageType === 'PACHINKO_EXTRA_BALL') host.publish(Recovery.requestRecoveryFeaturesUpdate); // its game has waited for it
  });

  // The ball that its game has waited for will not come, so that it can be sold again.
  host.on(Payments.purchaseRecoverFailed, ({ extra }) => {
    if (extra.pageType === 'PACHINKO_EXTRA_BALL') host.publish(Recovery.requestRecoveryFeaturesUpdate);
  });

  answer(PachinkoRewards, { open: async (_, board) => void (await won(inText({ boardId: text })(board))) })(host);
  host.on(PachinkoRewards.received, ({ boardId }) => {
    host.get(remoteResources).enqueue(assets); // it may take a while until the player can be asked
    return receive({ boardId: String(boardId), rank: 'reward', isOptional: true });
  });

  host.on(LevelRush.bonusCollected, collected);
  host.on(LevelRushRally.bonusCollected, collected);
  // Boards that a bonus has restored, such as a paid one. All else that holds a board says so itself.
  host.on(GiftUserBonuses.collectedWithResult, (bonus) => (bonus.bonusType === 'PACHINKO_REWARD' ? collected(bonus) : undefined));

  host.publish(Recovery.requestRecoveryFeaturesUpdate);
}

const milestones = [
  ['pachinkoMultiOptionFirstMilestone', 1],
  ['pachinkoMultiOptionSecondMilestone', 2],
  ['pachinkoMultiOptionThirdMilestone', 3],
] as const;
const milestone = perSession(() => ({ current: -1 }));

/** Which offer of several deluxe boards the player gets; -1 for none. The last flag that is on counts. */
export function currentMultiOptionMilestone(host: Host): number {
  const kept = host.get(milestone);
  for (const [flag, number] of milestones) if (hasFlag(host, flag)) kept.current = number;
  return kept.current;
}
