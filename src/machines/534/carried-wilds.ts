import { keyOf, type Spin } from '../../machine/answer.ts';
import { changedCells } from '../../machine/wire/named-changes.ts';

const toldCells = changedCells('VIP_PREVIOUS_STICKY_WILDS_REPLACEMENT');

/** Wilds that have stayed since the last spin. */
export function carriedWilds({ triggers, changes, reels }: Pick<Spin, 'triggers' | 'changes' | 'reels'>): string[] {
  const held = changes.flatMap(({ by, position }) => (by === 'previousStickyIcons' ? keyOf(position) : []));
  return [...new Set([...toldCells({ triggers, reels }), ...held])];
}
