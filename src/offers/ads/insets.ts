/** Room that the bars and corner buttons of the lobby take, by the screen's shape: width to height. */
const insets = [
  { ratio: 0.46, top: 250, bottom: 330, left: 20, right: 8 },
  { ratio: 0.75, top: 210, bottom: 260, left: 20, right: 8 },
  { ratio: 1.33, top: 110, bottom: 150, left: 30, right: 6 },
  { ratio: 1.78, top: 96, bottom: 130, left: 40, right: 10 },
  { ratio: 2.22, top: 96, bottom: 130, left: 90, right: 56 },
] as const;
const sides = ['top', 'bottom', 'left', 'right'] as const;
type Insets = Readonly<Record<(typeof sides)[number], number>>;

/** Between two shapes of the table the margins lie between theirs. */
export function getInsetsForAspectRatio(ratio: number, table: readonly (Insets & { readonly ratio: number })[] = insets): Insets {
  const next = table.findIndex((row) => row.ratio >= ratio);
  const after = table.at(next)!; // the last row where no other is wider
  const before = table[next - 1] ?? after;
  if (before === after || next < 0) return after;
  const part = (ratio - before.ratio) / (after.ratio - before.ratio);
  return Object.fromEntries(sides.map((side) => [side, before[side] + part * (after[side] - before[side])])) as unknown as Insets;
}
