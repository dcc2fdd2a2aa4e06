import { cellOf, keyOf, own, type Spin, type Trigger } from '../../machine/answer.ts';
import { sent } from '../../machine/wire/forms.ts';
import { anything, byKey } from '../../runtime/record.ts';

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

/** Wilds that have stayed since the last spin. */
export function carriedWilds({ triggers, changes }: Pick<Spin, 'triggers' | 'changes'>): string[] {
  const told = triggers
    .filter(({ triggerType }) => triggerType === carried)
    .flatMap(({ values }) => values.flatMap((each) => Object.keys(sent(sent(each)['value']))));
  const held = changes.flatMap(({ by, position }) => (by === 'previousStickyIcons' ? keyOf(position) : []));
  return [...new Set([...told.map((key) => keyOf(cellOf(key))), ...held])];
}
