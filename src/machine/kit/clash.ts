import { int, num } from '../../runtime/record.ts';
import { both, shows, type Spin, type Test, triggers } from '../answer.ts';

/** Heroes and monsters meet on the reels. Each monster has a progressive with the prize that it guards, and loses that when it is beaten. */

export const hasClashIcons = (monsters: readonly number[], heroes: readonly number[]): Test => both(shows(...monsters), shows(...heroes));

const prizes = triggers('RESET_PRIZE', { id: int, prize: num });

/** What the monster of this progressive has lost with this answer; 0: it still stands. */
export const resetPrize = (spin: Spin, progressiveId: number): number =>
  prizes(spin).reduce((sum, { id, prize }) => (id === progressiveId ? sum + prize : sum), 0);
