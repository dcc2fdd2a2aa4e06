/** What machine and server know alike. */
export const reels = 5;
export const rows = 3;
/** Stands for every other symbol. */
const wild = 0;
/** The names of the symbols' pictures; a symbol is its place here. */
export const symbols = ['wild', '1', '2', '3', '4', '5', 'ace', 'king', 'queen', 'jack'] as const;
/** How often each one falls. */
export const weights = [7, 6, 7, 8, 9, 10, 14, 14, 15, 15] as const;
/** Times the bet of a line, for three, four and five of a kind from the left. Wilds alone pay as the best symbol. */
export const pays: readonly (readonly [three: number, four: number, five: number])[] = [
  [50, 200, 1000],
  [50, 200, 1000],
  [30, 120, 600],
  [25, 90, 400],
  [20, 60, 250],
  [12, 50, 200],
  [7, 25, 80],
  [7, 25, 80],
  [6, 20, 70],
  [6, 20, 60],
];
/** The row on each reel. */
export const lines = [
  [1, 1, 1, 1, 1],
  [0, 0, 0, 0, 0],
  [2, 2, 2, 2, 2],
  [0, 1, 2, 1, 0],
  [2, 1, 0, 1, 2],
  [0, 0, 1, 2, 2],
  [2, 2, 1, 0, 0],
  [1, 0, 0, 0, 1],
  [1, 2, 2, 2, 1],
  [0, 1, 1, 1, 0],
] as const;

export interface LineWin {
  readonly line: number;
  /** Symbols from the left that belong to it. */
  readonly count: number;
  /** Times the bet of a line. */
  readonly pays: number;
}
/** A round as the server tells it. */
export interface Round {
  /** From the left, each from the top. */
  readonly fields: readonly (readonly number[])[];
  readonly wins: readonly LineWin[];
  readonly win: number;
}

export function winOn(icons: readonly number[]): Omit<LineWin, 'line'> {
  const symbol = icons.find((icon) => icon !== wild) ?? wild;
  const end = icons.findIndex((icon) => icon !== wild && icon !== symbol);
  const count = end < 0 ? icons.length : end;
  return { count, pays: count < 3 ? 0 : pays[symbol]![count - 3]! };
}

export const winsOn = (fields: Round['fields']): LineWin[] =>
  lines.flatMap((line, i) => {
    const win = winOn(line.map((row, reel) => fields[reel]![row]!));
    return win.pays > 0 ? { line: i, ...win } : [];
  });
