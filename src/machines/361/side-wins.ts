import { own } from '../../machine/answer.ts';
import { num } from '../../runtime/record.ts';

/** What the tall field on the left and the small one on the right have brought in this series. A big win is worth the bet or more. */
export const sideWinsIn = own('sideWins', { leftBigWin: num, leftLowWin: num, rightBigWin: num, rightLowWin: num });
export type SideWins = ReturnType<typeof sideWinsIn>;
export const noWins = (): SideWins => ({ leftBigWin: 0, leftLowWin: 0, rightBigWin: 0, rightLowWin: 0 });
