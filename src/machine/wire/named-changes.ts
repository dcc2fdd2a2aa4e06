import { anything, byKey, int, must } from '../../runtime/record.ts';
import { cellOf, keyOf, own, type Spin, type Trigger } from '../answer.ts';
import { orEmpty, readable, sent } from './forms.ts';

const featuresIn = own('features', byKey(anything));

/** For `converters`: each named part of the answer's `features` becomes a trigger on the reels that bears its name. */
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

/** A cell by its key, or by its linear position on so many reels. */
export function cellKeyAt(told: unknown, reels: number): string {
  if (typeof told === 'string' && told.includes('P_')) return keyOf(cellOf(told));
  const index = must(int)(told, 'The position of an icon');
  return keyOf({ reel: index % reels, line: Math.floor(index / reels) });
}

/** Servers list the changes with their positions, or name them by cell, at times among `replacements`. */
export function cellsIn(changes: unknown, reels: number): string[] {
  if (Array.isArray(changes)) return changes.flatMap((each) => cellsIn(each, reels));
  const { position, replacements, ...byCell } = orEmpty(sent)(changes);
  if (replacements !== undefined) return cellsIn(replacements, reels);
  if (position === undefined) return readable(Object.keys(byCell), (key) => keyOf(cellOf(key)));
  return readable([position], (told) => cellKeyAt(told, reels));
}

/** The keys of all cells that the triggers of this type change. */
export const changedCells =
  (type: string) =>
  ({ triggers, reels }: Pick<Spin, 'triggers' | 'reels'>): string[] =>
    triggers
      .filter(({ triggerType }) => triggerType === type)
      .flatMap(({ values }) =>
        cellsIn(
          values.map((each) => orEmpty(sent)(each)['value'] ?? each),
          reels.length,
        ),
      );
