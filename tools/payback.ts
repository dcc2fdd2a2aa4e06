import { registry } from '../src/machines/registry.ts';
import { openBook } from '../src/machine/server/books.ts';
import { times } from '../src/machine/server/reels.ts';
import { returnsOf } from '../src/machine/server/tune.ts';

/** `npm run payback`, or of some machines `npm run payback 1 664`: what each gives back of all bets: the mean of ten players with 100,000 spins each, and how far they lie apart. */
const wanted = process.argv.slice(2).map(Number);
for (const id of wanted.length ? wanted : Object.keys(registry).map(Number)) {
  const book = await openBook(id);
  const players = times(10, (player) => returnsOf(book, 100_000, 2 + player)).map(({ lines, rest }) => 100 * (lines + rest));
  const mean = players.reduce((sum, each) => sum + each, 0) / players.length;
  console.log(`machine ${id}: ${mean.toFixed(1)} % (${Math.min(...players).toFixed(0)} to ${Math.max(...players).toFixed(0)})`);
}
