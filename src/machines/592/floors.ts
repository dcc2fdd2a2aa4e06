import { type Cell, cellOf, keyOf, own, type Spin } from '../../machine/answer.ts';
import { clamp } from '../../runtime/numbers.ts';
import { int, maybe } from '../../runtime/record.ts';

/** Lines of the whole vault. The lowest ones play: so many as the server says. */
export const [lines, fewestLines] = [9, 3] as const;
/** What lies on the others. */
export const wall = 17;

const gameFieldHeight = own('gameFieldHeight', maybe(int));
/** An answer that tells none leaves it as it was. */
const heightOf = (spin: Spin): number => gameFieldHeight(spin) ?? (spin.before ? spin.before.reels[0]!.length : fewestLines);

/** How far above the lowest line it lies, of nine. */
const levelOf = (line: number): number => lines - 1 - line;
/** The cells that play at a height; those outside the vault never do. */
export const filterPositions = <C extends Cell>(positions: readonly C[], height: number): C[] =>
  positions.filter(({ line }) => line >= 0 && line < lines && levelOf(line) < height);

/** A converter: what doesn't play is not there, and the first line is the upper one of those that do. */
export function withoutUpperFloors(spin: Spin): Partial<Spin> {
  const [whole] = spin.fields;
  const shown = clamp(heightOf(spin), 1, lines);
  const above = Math.max(0, whole![0]!.length - shown);
  if (!above) return {};
  const field = whole!.map((icons) => icons.slice(above));
  const lower = (position: Required<Cell>) => ({ ...position, line: position.line - above });
  const plays = (key: string) => filterPositions([cellOf(key)], shown).length > 0;
  const lowered = (key: string) => keyOf(lower(cellOf(key)));
  const combinations = spin.combinations.flatMap((each) => {
    const positions = each.positions.filter(plays).map(lowered);
    return positions.length ? { ...each, positions } : [];
  });
  return {
    fields: [field],
    reels: field,
    combinations,
    lines: combinations.filter(({ combinationType }) => spin.lines.some((each) => each.combinationType === combinationType)),
    changes: spin.changes.flatMap((each) =>
      filterPositions([each.position], shown).length ? { ...each, position: lower(each.position) } : [],
    ),
    values: spin.values.flatMap((each) => (plays(each.position) ? { ...each, position: lowered(each.position) } : [])),
  };
}
