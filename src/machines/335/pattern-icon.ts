import type { Marker } from '../../machine/presentation.ts';

/** An icon that looks different on every reel. All of it must be said. */
export interface PatternIcon {
  readonly iconIndex: number;
  /** The scenes with which it lies on a reel, and its nodes among the animated icons. */
  readonly iconStaticPattern: string;
  readonly iconAnimPattern: string;
  readonly reelsCount: number;
}

const on = (pattern: string, reel: number) => pattern.replace('{0}', String(reel));

export const patternNodes = <T>(
  { iconStaticPattern, iconAnimPattern, reelsCount }: PatternIcon,
  make: (names: { readonly still: string; readonly animated: string }, reel: number) => T,
): T[] =>
  Array.from({ length: reelsCount }, (_, reel) => make({ still: on(iconStaticPattern, reel), animated: on(iconAnimPattern, reel) }, reel));

export const patternMarks =
  ({ iconIndex, iconStaticPattern }: PatternIcon): Marker =>
  (icon, cell) =>
    icon === iconIndex && cell ? { scene: on(iconStaticPattern, cell.reel) } : undefined;
