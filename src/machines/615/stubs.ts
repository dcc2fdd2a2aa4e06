import { stubsOf } from '../../machine/stubs.ts';

/** Every spin is the player's best one. */
let bestWin = 0;
const best = (more: number) => () => ({ response: { bestWin: (bestWin += more) }, mergePath: 'machine' });

export default stubsOf(615, { startGame: best(0), spin: best(1), freeSpin: best(1) }, false);
