import { meter, meterOfBet } from '../../machine/kit/meter.stand-in.ts';
import { iconsOf } from '../../machine/machine.ts';
import { kept, keptForBet } from '../../machine/stand-in/kept.ts';
import { shareFor, times } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { nextFreeSpinPosition } from './bonus-map.ts';
import { freeSpinsWildReelsIndexesMapping, m424 } from './machine.ts';
import { anchor, size } from './ship-meter.ts';

const { wild, scatter } = iconsOf(m424);

const islands = {
  5: { spins: 6, fields: 2, wildReels: 1 },
  10: { spins: 7, fields: 3, wildReels: 1 },
  15: { spins: 8, fields: 4, wildReels: 2 },
  20: { spins: 10, fields: 5, wildReels: 2 },
} as const;
const positions = times(20, (i) => i + 1);
const fsPositions = Object.keys(islands).map(Number);
const bonuses = positions.filter((position) => !fsPositions.includes(position));
const mapConfig = {
  allPositionsCount: positions.length,
  fsPositions,
  redBonusPositions: bonuses.filter((_, i) => i % 2 === 0),
  blueBonusPositions: bonuses.filter((_, i) => i % 2 === 1),
  freeSpins: Object.fromEntries(Object.entries(islands).map(([position, { spins }]) => [position, spins])),
  modeIds: Object.fromEntries(fsPositions.map((position, i) => [position, 2 + i])),
};

const usual = { fields: 2, wildReels: 1 };
type Series = typeof usual;
const series = kept('series', () => ({ ...usual }));
/** Free spins from bonuses wait at their isle, and with them the fields and wild reels. */
const map = keptForBet('map', () => ({
  step: 0,
  extra: {} as Record<number, number>,
  waiting: {} as Record<number, Series>,
  hasNew: false,
}));
/** Where two have won the same free spins. */
const better = (one: Series, other: Series = one): Series => ({
  fields: Math.max(one.fields, other.fields),
  wildReels: Math.max(one.wildReels, other.wildReels),
});

/** To the next position, and what waits there. */
function sailOn(spin: ServerSpin): void {
  const mine = map(spin);
  mine.step = (mine.step % positions.length) + 1;
  const island = islands[mine.step as keyof typeof islands];
  if (!island) return spin.give({ bonus: 'captainsWheel' });
  Object.assign(series(spin), better(island, mine.waiting[mine.step]));
  spin.winFreeSpins(island.spins + (mine.extra[mine.step] ?? 0));
  delete mine.extra[mine.step];
  delete mine.waiting[mine.step];
}

/** A red bonus leads into its free spins. Those of a blue one wait at the next isle. */
function settleBonus(spin: ServerSpin): void {
  const [won, mine] = [spin.freeSpinsWon, map(spin)];
  mine.hasNew = false;
  if (spin.kind !== 'bonus' || !won) return;
  const { WILD_REELS = 1, GAME_FIELDS = 1 } = (spin.own['additionalValues'] ?? {}) as Readonly<Record<string, number>>;
  const found = { fields: GAME_FIELDS, wildReels: WILD_REELS };
  const { freeSpins } = spin.state;
  if (!mapConfig.blueBonusPositions.includes(mine.step))
    return void Object.assign(series(spin), freeSpins.total > won ? better(found, series(spin)) : found);
  freeSpins.left -= won;
  freeSpins.total -= won;
  spin.freeSpinsWon = 0;
  const island = nextFreeSpinPosition(mine.step, mapConfig);
  mine.extra[island] = (mine.extra[island] ?? 0) + won;
  mine.waiting[island] = better(found, mine.waiting[island]);
  mine.hasNew = true;
}

const ship = meter({
  name: 'ship',
  perBet: true,
  source: 0,
  icons: [anchor],
  during: ['spin'],
  counts: 'icons',
  prizes: { [size]: { deal: 'nextIsle' } },
});
const share = shareFor(3, m424) / 2;
const sailFrom =
  (step: number) =>
  (spin: ServerSpin): void => {
    map(spin).step = step;
    meterOfBet('ship')(spin).level = size - 1;
    spin.grid[2]![1] = anchor;
  };

export const serverRules: ServerRules = {
  icons: { [scatter]: share, 15: share },
  plays: (next, state) => times(next === 'freeSpin' ? series({ state }).fields : 1, (field) => field),
  features: {
    wildReels: {
      always: (spin) => {
        if (spin.kind === 'spin') Object.assign(series(spin), { fields: 2, wildReels: 1 });
        if (spin.kind !== 'freeSpin') return;
        const reels = freeSpinsWildReelsIndexesMapping[series(spin).wildReels]!;
        for (const field of spin.playing) for (const reel of reels) spin.fields[field]![reel]!.fill(wild);
      },
      tell: (spin) => Object.assign(spin.own, { wildReelsMode: series(spin).wildReels, gameFieldsMode: series(spin).fields }),
    },
    shipMeter: { ...ship, deals: { nextIsle: sailOn, redBonus: sailFrom(0), blueBonus: sailFrom(1), isle: sailFrom(4) } },
    bonusMap: {
      always: settleBonus,
      tell: (spin) => {
        spin.own['mapConfig'] = mapConfig;
        map.tell(spin, ({ step, extra, hasNew }) => ({ mapStep: step, extraFreeSpins: { ...extra }, receivedExtraFs: hasNew }));
      },
    },
  },
};
