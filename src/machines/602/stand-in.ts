import { editionOf } from '../../machine/editions.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { offersAntebets, wasAntebetOn } from '../../store/bets/stand-in.ts';

const fortune = { key: 'fortune', featureName: 'FortuneMode' };
/** Part of the base bet that the further lines cost. They bring no more jackpots or games, so they are not twice as dear. */
const factor = 0.8;

offersAntebets((_, machine): Record<string, { featureName: string; factor: number }> =>
  editionOf(machine) === 602 ? { [fortune.key]: { featureName: fortune.featureName, factor } } : {},
);

export const isFortuneOn = ({ player, edition, state: { anteFactor } }: ServerSpin): boolean =>
  anteFactor > 1 && wasAntebetOn(player, edition, fortune.key);
