import { type Flow, type Host, perSession } from '../../runtime/host.ts';
import { OwnedList } from '../../runtime/observable.ts';
import type { BonusType } from '../../runtime/server/kinds.ts';

/** The types that features hand out now, in ways of their own. The inbox has the rest, so that no prize waits behind a closed feature. */
export const bonusDoors = perSession(() => new OwnedList<{ readonly types: readonly BonusType[] }>());
/** While the host lives, its feature hands out bonuses of these types: `feature({ always: [bonusDoor('STORE_BONUS'), …] })`. */
export const bonusDoor =
  (...types: readonly BonusType[]): Flow =>
  (host) =>
    host.get(bonusDoors).add(host, { types });
export const hasDoor = (host: Host, type: BonusType): boolean => host.get(bonusDoors).value.some(({ types }) => types.includes(type));
