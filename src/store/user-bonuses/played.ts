import { type Flow, type Host, perSession } from '../../runtime/host.ts';
import { OwnedList } from '../../runtime/observable.ts';
import type { BonusType } from '../../runtime/server/kinds.ts';
import type { UserBonus } from './server.ts';
import { bonusSkuId } from './user-bonuses.ts';

interface PlayedBonus {
  /** What is left out may be anything. */
  readonly bonusType?: BonusType;
  /** What the bonus is mainly. */
  readonly skuId?: string;
  /**
   * Plays it, and collects it by its id when that is due. False while it still waits; a bonus that is played in a machine
   * gives the machine, and whoever asks brings the player there.
   */
  readonly play: (host: Host, bonus: UserBonus) => Promise<boolean | { readonly machineId: number }>;
}
const played = perSession(() => new OwnedList<PlayedBonus>());

/**
 * Held bonuses that are played instead of collected, while the feature runs. The inbox shows PLAY on them:
 * `always: [playedBonus({ skuId: SkuId.ROULETTE, play: (host, { bonusId }) => playRoulette(host, bonusId) })]`.
 */
export const playedBonus =
  (kind: PlayedBonus): Flow =>
  (host) =>
    host.get(played).add(host, kind);

/** How this one is played. Nothing for those that are simply collected. */
export const playOf = (host: Host, bonus: UserBonus): PlayedBonus['play'] | undefined =>
  host
    .get(played)
    .value.find(
      ({ bonusType = bonus.bonusType, skuId }) => bonusType === bonus.bonusType && (skuId ?? bonusSkuId(bonus)) === bonusSkuId(bonus),
    )?.play;
