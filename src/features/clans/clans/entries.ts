/** What members can do together here, for the screens that list it. */

import { hasFlag } from '../../../framework/feature.ts';
import type { Host } from '../../../runtime/host.ts';
import type { FeatureId } from '../../../runtime/server/flags.ts';

export type ClanEntryKind = 'CHALLENGES_BONUS' | 'CHALLENGES' | 'TOURNAMENTS' | 'TRADE' | 'TRADE_PICK_GAME' | 'TRADE_SNAKE';
type ClanEntryGroup = 'CHALLENGES' | 'REQUESTS';
interface ClanFeatureEntry {
  readonly kind: ClanEntryKind;
  readonly group: ClanEntryGroup;
}

/** Each is there while one of the flags behind it is on; trades need their own flag, too. */
const providers: readonly (readonly [ClanEntryKind, ClanEntryGroup, ...FeatureId[]])[] = [
  ['CHALLENGES_BONUS', 'CHALLENGES', 'clanChallenges'],
  ['CHALLENGES', 'CHALLENGES', 'clanChallenges'],
  ['TOURNAMENTS', 'CHALLENGES', 'clanTournaments'],
  ['TRADE', 'REQUESTS', 'wallTrade'],
  ['TRADE_PICK_GAME', 'REQUESTS', 'wallTradeBlastGame', 'wallTradeDoorsGame'],
  ['TRADE_PICK_GAME', 'REQUESTS', 'wallTradePickABoom'],
  ['TRADE_SNAKE', 'REQUESTS', 'wallTradeSnake'],
];

/** The same entry may come twice. */
export const clanFeatureEntries = (host: Host, wanted?: ClanEntryGroup): ClanFeatureEntry[] =>
  providers.flatMap(([kind, group, ...flags]) => {
    const canProvide = flags.some((flag) => hasFlag(host, flag)) && (group !== 'REQUESTS' || hasFlag(host, 'wallTrade'));
    return canProvide && (wanted ?? group) === group ? { kind, group } : [];
  });
