import { sum } from '../../runtime/numbers.ts';
import { anything, byKey, int, list, maybe, must, num, reader, text } from '../../runtime/record.ts';
import {
  type Cell,
  cellIn,
  cellOf,
  type CombinationType,
  generalWins,
  type Grid,
  keyOf,
  kindAsked,
  type Sent,
  specialWins,
  type Spin,
} from '../answer.ts';
import { amount, amountIn, byField, endNumber, goods, iconValue, orEmpty, readable, replacement, sent, some, type Told } from './forms.ts';

/** The newer shape: a `machine` part that names the next route, with a field for each feature. */

const byCell = orEmpty(byKey(text));
const reSpin = maybe({ currentReSpinCount: int, totalReSpinCount: int, chips: byCell });
const replacements = orEmpty({ replacements: sent });
const items = list({ id: maybe(int), rewards: orEmpty({ freeSpinMode: anything }) });
const offer = orEmpty({ items });

/** Some servers only say that it has grown. */
const more = (raw: unknown, at?: string): number => (typeof raw === 'boolean' ? Number(raw) : num(raw, at));

const gameField = reader({ reels: sent, iconValues: some(iconValue), reSpin: orEmpty(reSpin) });

const machinePart = reader({
  route: { next: must(text) },
  gameField: anything,
  iconValues: some(iconValue),
  winInfo: { winAmount: num, reSpin: orEmpty(reSpin) },
  winType: orEmpty({ winType: text }),
  accumulatedWin: orEmpty({ value: num }),
  betInfo: orEmpty({ bet: num }),
  averageBet: orEmpty(amount),
  average: orEmpty({ bet: num }),
  combinations: orEmpty({ payload: sent, amounts: orEmpty(byKey(byKey(num))) }),
  paylines: anything,
  freespins: orEmpty({ currentFreeSpinAmount: maybe(int), totalFreeSpinAmount: int }),
  freeSpinWon: orEmpty({ amount: int }),
  freeSpinMode: orEmpty({ modeId: maybe(int), betValue: num }),
  reSpin: orEmpty(reSpin),
  previousResponse: orEmpty({ previousResponse: { reSpin, jackpotsPositions: byCell } }),
  coinsAward: byCell,
  coinsPerPosition: byCell,
  jackpotsPositions: byCell,
  jpPerPosition: byCell,
  jpCoinPerPosition: byCell,
  mysteryIcon: replacements,
  previousStickyIcons: replacements,
  iconReplacer: replacements,
  randomWild: replacements,
  personalJackpot: orEmpty({ rewardData: list({ jackpotId: must(text), goods }) }),
  randomMultiplier: orEmpty(maybe({ multiplier: num, increase: more, originalWin: num })),
  eligibleFeature: orEmpty({ id: maybe(int) }),
  featureMode: orEmpty({ name: text }),
  progressions: some({ id: int, progress: num, size: num, prizePool: num }),
  /** Told at the start of a visit: above 1, the progressives are running. */
  lastReelsMultiplier: endNumber,
  startMiniGame: offer,
  mysteryChoiceMiniGame: offer,
  bonusGame: orEmpty({ items, winType: text, winAmount: num }),
});
type Part = ReturnType<typeof machinePart>;

export interface Service extends Told, Pick<Spin, 'states' | 'items' | 'multiplier' | 'featureMode' | 'bet' | 'featureBet'> {
  readonly eligibleFeatureId: number | undefined;
}

export function readMachinePart(raw: unknown, asked: string, isWays: boolean): Service {
  const part = machinePart(withoutTitle(sent(raw, 'machine')), 'machine');
  const isStart = asked === 'startGame';
  const endsGame = kindAsked(asked) === 'bonus' && !isStart && part.route.next !== asked;
  const fields = (isStart ? orEmpty(fieldsIn) : fieldsIn)(part.gameField, 'machine.gameField');
  const ofFields = fields.flatMap(({ reSpin }) => reSpin ?? []);
  const elsewhere = part.reSpin ?? part.winInfo.reSpin ?? (isStart ? part.previousResponse.previousResponse.reSpin : undefined);
  const respins = ofFields.length ? ofFields : [elsewhere];
  const grids: (Grid | undefined)[] = [];
  for (const { field, icons } of fields) if (icons.length) grids[field] = icons;
  return {
    next: part.route.next,
    fields: grids,
    combinations: combinationsIn(part, isWays),
    changes: changesIn(part),
    values: valuesIn(part, fields, isStart),
    jackpots: part.personalJackpot.rewardData.map(({ jackpotId, goods }) => ({ id: jackpotId.toLowerCase(), win: amountIn(goods) })),
    items: [...part.startMiniGame.items, ...part.mysteryChoiceMiniGame.items, ...part.bonusGame.items].map(({ id, rewards }, i) => ({
      id: id ?? i,
      mode: modeIn(rewards.freeSpinMode),
    })),
    states: part.progressions.map(({ id, progress: PROGRESS, size: PROGRESS_SIZE, prizePool: PRIZE_POOL }) => ({
      featureType: 'PROGRESSIVE_FEATURE',
      featureId: id,
      values: { PROGRESS, PROGRESS_SIZE, PRIZE_POOL, ...(isStart && { IS_NEXT_ACTIVE: part.lastReelsMultiplier > 1 }) },
    })),
    multiplier: part.randomMultiplier,
    featureMode: part.featureMode.name,
    eligibleFeatureId: part.eligibleFeature.id,
    win: part.winInfo.winAmount || (endsGame ? coinsOfGame(part) : 0),
    winType: part.winType.winType,
    total: part.accumulatedWin.value,
    bet: part.betInfo.bet,
    featureBet: part.averageBet || part.average.bet || part.freeSpinMode.betValue,
    freeSpins: {
      left: part.freespins.currentFreeSpinAmount,
      total: part.freespins.totalFreeSpinAmount,
      won: part.freeSpinWon.amount,
      mode: part.freeSpinMode.modeId,
    },
    respins: {
      left: sum(respins.map((each) => each?.currentReSpinCount ?? 0)),
      total: sum(respins.map((each) => each?.totalReSpinCount ?? 0)),
    },
  };
}

/** What a game has won, it may tell by itself. Where it has won free spins, it counts those, unless it says that it counts coins. */
const coinsOfGame = ({ bonusGame: { winType, winAmount }, freeSpinWon }: Part): number =>
  freeSpinWon.amount > 0 && !/coin/i.test(winType) ? 0 : winAmount;

/** Some machines tell their free spins under their title: "marblefreespins". */
function withoutTitle(part: Sent): Sent {
  const titled = Object.keys(part).find((name) => /^[a-z\d]+freespins$/.test(name));
  return titled && part['freespins'] === undefined ? { ...part, freespins: part[titled] } : part;
}

/** What is written on icons comes in lists, or by cell. Where a cell is named twice, the list counts, then its jackpot. */
function valuesIn(part: Part, fields: ReturnType<typeof fieldsIn>, isStart: boolean): Told['values'] {
  const earlier = isStart ? part.previousResponse.previousResponse : undefined;
  const of = (type: string, cells: Readonly<Record<string, string>> = {}) =>
    Object.entries(cells).map(([position, value]) => ({ type, position, value, added: 0 }));
  const keyed = (field: number, values: Told['values']) =>
    readable(values, (each) => ({ ...each, position: keyOf(cellIn(field, each.position)) }));
  const listed = [{ field: 0, iconValues: part.iconValues }, ...fields].flatMap(({ field, iconValues }) => keyed(field, iconValues));
  const others = [
    ...keyed(
      0,
      of('jackpot', { ...earlier?.jackpotsPositions, ...part.jackpotsPositions, ...part.jpPerPosition, ...part.jpCoinPerPosition }),
    ),
    ...keyed(0, of('coins', { ...earlier?.reSpin?.chips, ...part.reSpin?.chips, ...part.coinsAward, ...part.coinsPerPosition })),
    ...fields.flatMap(({ field, reSpin }) => keyed(field, of('coins', reSpin?.chips))),
  ];
  return others.reduce((all, each) => (all.some(({ position }) => position === each.position) ? all : [...all, each]), listed);
}

const modeIn = orEmpty((raw: unknown) => maybe(int)(typeof raw === 'object' ? sent(raw)['modeId'] : raw));

function fieldsIn(raw: unknown, at = 'gameField') {
  return Object.entries(byField(raw, at)).flatMap(([name, each]) => {
    const field = Number(/\d+/.exec(name)?.[0]);
    if (!(field < mostCells)) return [];
    const { reels, ...rest } = gameField(each, `${at}.${name}`);
    return [{ field, icons: gridOf(reels, `${at}.${name}.reels`), ...rest }];
  });
}

const mostCells = 100; // on any side: a wild number in a key must not become a list of that length

function gridOf(reels: Sent, at: string): Grid {
  const icons: number[][] = [];
  for (const [{ reel, line }, key] of readable(Object.keys(reels), (key) => [cellOf(key), key] as const))
    if (reel < mostCells && line < mostCells) (icons[reel] ??= [])[line] = must(int)(reels[key], `${at}.${key}`);
  return icons;
}

const types: readonly CombinationType[] = [...generalWins, ...specialWins];

/** A key is the number of a pay line. With ways it only names the win, which is then numbered here. */
const combinationsIn = ({ combinations: { payload, amounts }, paylines }: Part, isWays: boolean): Told['combinations'] =>
  types.flatMap((combinationType) => {
    const told = payload[combinationType] ?? (combinationType === 'WinLines' ? byNumber(paylines) : undefined);
    return readable(Object.entries(orEmpty(sent)(told, combinationType)), ([key, positions], i) => ({
      combinationType,
      lineId: combinationType !== 'WinLines' ? 0 : isWays ? i + 1 : Number(/\d+/.exec(key)?.[0] ?? 0),
      positions: list(text)(positions, `${combinationType}.${key}`).map((position) => keyOf(cellOf(position))),
      winAmount: amounts[combinationType]?.[key] ?? 0,
    }));
  });

const payline = reader({ lineId: maybe(int), lineIndex: maybe(int), id: maybe(int), positions: anything });
/** Some machines tell their pay lines apart from other combinations, in the same form or as a list. */
const byNumber = (paylines: unknown): unknown =>
  Array.isArray(paylines)
    ? Object.fromEntries(
        readable(paylines, (each, i) => {
          const { lineId, lineIndex, id, positions } = payline(each, 'paylines');
          return [lineId ?? lineIndex ?? id ?? i + 1, positions];
        }),
      )
    : paylines;

const changesIn = (part: Part): Told['changes'] =>
  (['previousStickyIcons', 'mysteryIcon', 'iconReplacer', 'randomWild'] as const).flatMap((by) =>
    readable(Object.entries(part[by].replacements), ([key, icons]) => ({
      by,
      position: by === 'randomWild' ? cellByNumbers(key) : cellOf(key),
      ...reader(replacement)(icons, `${by}.${key}`),
    })),
  );

/** Only the numbers in these keys count: reel and line, and before them perhaps the field. */
export function cellByNumbers(key: string): Required<Cell> {
  const [line, reel, field = 0, ...more] = (key.match(/\d+/g) ?? []).map(Number).reverse();
  if (line === undefined || reel === undefined || more.length) throw new Error(`Format like: [${key}] does not support!`);
  return { field, reel, line };
}
