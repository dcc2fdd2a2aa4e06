import { hasFlag } from '../../../framework/feature.ts';
import { GenericErrorPopup, troubles } from '../../../framework/popups/generic-error.ts';
import type { Host } from '../../../runtime/host.ts';
import { untold } from '../../../runtime/live.ts';
import { type PaymentPageType } from '../../../runtime/server/kinds.ts';
import { getPaymentPagesBatchByTypes, type PageOption } from '../../../store/pages/api.ts';
import { activateBooster, type BoardBooster, type BoardDice, type BoardGameFullInfo } from '../board-games/api.ts';
import { boardType, dice, log, snakes } from './game.ts';

interface BoosterState {
  /** How many the player owns. */
  readonly balance: number;
  /** For the next roll. */
  readonly isArmed: boolean;
}
type Boosters = BoardGameFullInfo['boosters'];

interface Booster {
  readonly server: BoardBooster;
  readonly stateOf: (boosters: Boosters) => BoosterState;
  readonly armed: (boosters: Boosters) => Partial<Boosters>;
  readonly noDice: string;
  readonly alreadyArmed: string;
  readonly none: string;
  readonly refused: string;
  /** Whether dice that aren't known yet count as none. */
  readonly needsKnownDice: boolean;
}

/** A wheel that lengthens the next hop. */
export const multiWheel: Booster = {
  server: 'MOVE_BOOST',
  stateOf: ({ moveBoostCount, moveBoostOn }) => ({ balance: moveBoostCount, isArmed: moveBoostOn }),
  armed: ({ moveBoostCount }) => ({ moveBoostCount: moveBoostCount - 1, moveBoostOn: true }),
  noDice: "Multi wheel can't be activated: no dices available",
  alreadyArmed: 'Multi wheel activation cancelled: already activated',
  none: 'Multi wheel activation cancelled: no boosters available for activation',
  refused: 'Multi wheel activation cancelled or was not activated',
  needsKnownDice: true,
};
/** Keeps the worms away. */
export const shield: Booster = {
  server: 'PERSIST_SHIELD',
  stateOf: ({ shieldCount, shieldOn }) => ({ balance: shieldCount, isArmed: shieldOn }),
  armed: ({ shieldCount }) => ({ shieldCount: shieldCount - 1, shieldOn: true }),
  noDice: 'Shield activation cancelled: no dices available',
  alreadyArmed: 'Shield activation cancelled: already armed for next roll',
  none: 'Shield activation cancelled: no boosters available for activation',
  refused: 'Shield activation cancelled or was not activated',
  needsKnownDice: false,
};

/** Why a booster can't be armed now, if so. */
export function refusal(booster: Booster, boosters: Boosters, known: BoardDice | undefined): string | undefined {
  const { balance, isArmed } = booster.stateOf(boosters);
  const reasons: readonly (readonly [isSo: boolean, reason: string])[] = [
    [known ? known.totalTokens <= 0 : booster.needsKnownDice, booster.noDice],
    [isArmed, booster.alreadyArmed],
    [balance <= 0, booster.none],
  ];
  return reasons.find(([isSo]) => isSo)?.[1];
}

/** Arms a booster for the next roll, and answers whether it is. What the server has armed stays so, even if the screen closes meanwhile. */
export async function activate(host: Host, booster: Booster): Promise<boolean> {
  const board = host.get(snakes.board);
  const now = host.get(dice);
  const reason = refusal(booster, board.value.boosters, now.isKnown ? now.value : undefined);
  if (reason !== undefined) {
    log.info(reason);
    return false;
  }
  const activating = board.take(
    (session) => activateBooster(session, boardType, booster.server),
    (isActivated) => {
      const { value } = board;
      return isActivated ? { ...value, boosters: { ...value.boosters, ...booster.armed(value.boosters) } } : untold;
    },
  );
  const isActivated = await host.wait(activating);
  if (!isActivated) {
    log.info(booster.refused);
    await host.show(GenericErrorPopup, troubles.refused);
  }
  return isActivated;
}

const pages = [
  ['SnakesV2MultiWheel', 'SNL_MULTI_WHEEL'],
  ['SnakesV2Shield', 'SNL_PERSISTENT_SHIELD'],
] as const;
/** What the boosters cost, for those that the player may have. */
export async function loadBoostersPaymentOptions(host: Host): Promise<PageOption[]> {
  const types: PaymentPageType[] = pages.flatMap(([flag, type]) => (hasFlag(host, flag) ? type : []));
  if (types.length === 0) {
    log.info('No boosters payment pages requested.');
    return [];
  }
  return (await getPaymentPagesBatchByTypes(host, types)).map(({ firstOption }) => firstOption);
}
