import { cellOf, keyOf, own, type Spin, type Trigger } from '../../machine/answer.ts';
import { orEmpty, readable, sent } from '../../machine/wire/forms.ts';
import { anything, byKey, int, must } from '../../runtime/record.ts';

const featuresIn = own('features', byKey(anything));
const carried = 'VIP_PREVIOUS_STICKY_WILDS_REPLACEMENT';

/** Each named part becomes a trigger on the reels that bears its name. */
export const featureTriggers = (spin: Spin): Partial<Spin> => {
  const triggers = Object.entries(featuresIn(spin)).map(([name, value]): Trigger => ({
    triggerId: 0,
    triggerType: name.toUpperCase(),
    winType: 'CHANGE_ICON',
    values: [{ value }],
    targetId: 0,
    targetType: 'VIEW_REELS',
  }));
  return { triggers: [...spin.triggers, ...triggers] };
};

const reels = 5;

/** Servers list the changes with their linear positions, or name them by cell, at times among `replacements`. */
function cellsIn(changes: unknown): string[] {
  if (Array.isArray(changes)) return changes.flatMap(cellsIn);
  const { position, replacements, ...byCell } = orEmpty(sent)(changes);
  if (replacements !== undefined) return cellsIn(replacements);
  if (position === undefined) return readable(Object.keys(byCell), (key) => keyOf(cellOf(key)));
  return readable([position], (told) => {
    if (typeof told === 'string' && told.includes('P_')) return keyOf(cellOf(told));
    const index = must(int)(told, 'The position of a wild');
    return keyOf({ reel: index % reels, line: Math.floor(index / reels) });
  });
}

/** Wilds that have stayed since the last spin. */
export function carriedWilds({ triggers, changes }: Pick<Spin, 'triggers' | 'changes'>): string[] {
  const told = triggers
    .filter(({ triggerType }) => triggerType === carried)
    .flatMap(({ values }) => cellsIn(values.map((each) => orEmpty(sent)(each)['value'] ?? each)));
  const held = changes.flatMap(({ by, position }) => (by === 'previousStickyIcons' ? keyOf(position) : []));
  return [...new Set([...told, ...held])];
}
