import { cellOf, own, type Spin, type WinLine } from '../../machine/answer.ts';
import { num } from '../../runtime/record.ts';

/** What the tall field on the left and the small one on the right have brought in this series. A big win is worth the bet or more. */
export const sideWinsIn = own('sideWins', { leftBigWin: num, leftLowWin: num, rightBigWin: num, rightLowWin: num });
export type SideWins = ReturnType<typeof sideWinsIn>;
export const withLines = (wins: SideWins, lines: readonly WinLine[], bet: number): SideWins =>
  lines.reduce((wins, { positions, winAmount }) => {
    const side = `${cellOf(positions[0]!).field === 1 ? 'left' : 'right'}${winAmount >= bet ? 'Big' : 'Low'}Win` as const;
    return { ...wins, [side]: wins[side] + winAmount };
  }, wins);

/** A converter for servers that don't count them. */
export const countedSides = (spin: Spin): Partial<Spin> => {
  if (spin.was !== 'freeSpin' || spin.part['sideWins'] !== undefined) return {};
  return {
    part: {
      ...spin.part,
      sideWins: withLines(sideWinsIn(spin.before?.was === 'spin' ? undefined : spin.before), spin.lines, spin.baseBet),
    },
  };
};
export const noWins = (): SideWins => ({ leftBigWin: 0, leftLowWin: 0, rightBigWin: 0, rightLowWin: 0 });
