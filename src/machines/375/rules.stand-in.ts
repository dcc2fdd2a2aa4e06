import { sunOrMoon } from '../../bonus/games/calls/stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { jackpotIcon, night, scatter, visitor } from './machine.ts';
import { wildSubstitute } from './sticky-reels.ts';

const [respinCount, mostReels] = [3, 3];
const stuck = kept('sticky reels', () => ({ reels: [] as number[] }));

/** A stack of wilds on a reel that has none. Wilds never begin a win, so the first reel gets none. */
function fillReel(spin: ServerSpin): void {
  const free = [1, 2, 3, 4].filter((reel) => !spin.grid[reel]!.every((icon) => spin.rulebook.wilds.includes(icon)));
  spin.grid[spin.random.pick(free) ?? 1]!.fill(wildSubstitute);
}

function stick(spin: ServerSpin): void {
  const { kind, grid, state, random, rulebook } = spin;
  const mine = stuck(spin);
  if (kind === 'freeSpin') spin.atMostTwo(visitor); // its free spins would take the place of those that run
  if (kind === 'respin') {
    for (const reel of mine.reels) grid[reel]!.fill(wildSubstitute);
    for (const icon of [scatter, jackpotIcon, visitor]) spin.atMostTwo(icon);
  }
  if (kind === 'spin' && !spin.deal && random.chance(0.008)) fillReel(spin);
  if (kind === 'respin' && mine.reels.length < mostReels && random.chance(0.12)) fillReel(spin);
  if (kind !== 'spin' && kind !== 'respin') return;
  const before = kind === 'respin' ? mine.reels.length : 0;
  mine.reels = [...grid.keys()].filter((reel) => grid[reel]!.every((icon) => rulebook.wilds.includes(icon)));
  const won = before ? mine.reels.length - before : mine.reels.length && respinCount;
  if (won) state.respins = { left: state.respins.left + won, total: state.respins.total + won, route: 'reSpin' };
}

/** By night a star falls on one of the reels in every free spin, and is wild. */
function dropWild({ kind, state, grid, random, rulebook }: ServerSpin): void {
  if (kind !== 'freeSpin' || state.freeSpins.mode !== night) return;
  const plain = [1, 2, 3, 4].flatMap((reel) =>
    grid[reel]!.flatMap((icon, line) => (rulebook.paying.includes(icon) ? [[reel, line] as const] : [])),
  );
  const [reel, line] = random.pick(plain) ?? [];
  if (reel !== undefined && line !== undefined) grid[reel]![line] = rulebook.wilds[0]!;
}

export const serverRules: ServerRules = {
  bonusGames: [sunOrMoon],
  features: { stickyReels: { always: stick, deals: { respins: fillReel } }, sunOrMoon: { always: dropWild } },
};
