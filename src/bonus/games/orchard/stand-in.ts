import { sum } from '../../../runtime/numbers.ts';
import { playsBonusGame } from '../../games.stand-in.ts';
import entry from './bonus-games.ts';
import { itemCount, itemsToWedgeIdMap, lastItem, ladders, reels, startGameWheelWedges, wedges, type WinType } from './model.ts';
import { modeOf, wildReelsFrom } from './series.ts';

interface Found {
  readonly winType: WinType;
  /** Bets or free spins. */
  readonly worth: number;
}
const coins = (worth: number): Found => ({ winType: 'COINS_MULTIPLIER', worth });
const spins = (worth: number): Found => ({ winType: 'freeSpins', worth });
const [wild, zone]: Found[] = [
  { winType: 'wildReels', worth: 1 },
  { winType: 'zones', worth: 1 },
];
/** The further, the better. */
const path = [
  coins(1),
  spins(1),
  coins(1),
  wild!,
  coins(2),
  spins(2),
  zone!,
  coins(1),
  spins(1),
  coins(2),
  wild!,
  coins(2),
  spins(2),
  coins(3),
  zone!,
  coins(2),
  spins(3),
  wild!,
  coins(4),
  spins(2),
  coins(5),
  zone!,
  spins(3),
  coins(6),
  coins(10),
];
const [firstSpins, teamWin] = [5, 1];

interface Run {
  /** Where the runner has stopped. */
  readonly stops: number[];
  slid: number;
  sector: number;
  isOver: boolean;
}
const placeOf = ({ stops }: Run) => stops.at(-1) ?? lastItem + 1;
const foundBy = ({ stops }: Run, type: WinType) => stops.map((stop) => path[stop]!).filter(({ winType }) => winType === type);
const worthOf = (run: Run, type: WinType) => sum(foundBy(run, type).map(({ worth }) => worth));

const fieldsOf = (run: Run) => 1 + foundBy(run, 'zones').length;
const wildReelsOf = (run: Run) => wildReelsFrom(foundBy(run, 'wildReels').length);

export const orchard = playsBonusGame<Run>({
  types: entry.types,
  begin: () => ({ stops: [], slid: -1, sector: 0, isOver: false }),
  choices: () => [0],
  /** The runner goes on to the next fruit of the kind that the wheel shows. There is always a first run. */
  play(run, _, random) {
    const isFirst = run.stops.length === 0;
    const from = isFirst ? 0 : placeOf(run) + 1;
    const next = (wedge: number) => itemsToWedgeIdMap.findIndex((fruit, item) => item >= from && fruit === wedge);
    const possible = [...wedges.keys()].filter((wedge) => (startGameWheelWedges.includes(wedge) ? !isFirst : next(wedge) >= 0));
    run.sector = random.pick(possible)!;
    run.slid = -1;
    run.isOver = startGameWheelWedges.includes(run.sector);
    if (run.isOver) return;
    const stop = next(run.sector);
    const end = ladders[stop];
    if (end !== undefined) run.slid = stop;
    run.stops.push(end ?? stop);
  },
  prize: (run) =>
    run.isOver
      ? {
          bets: worthOf(run, 'COINS_MULTIPLIER') + teamWin,
          freeSpins: firstSpins + worthOf(run, 'freeSpins'),
          mode: modeOf(fieldsOf(run), wildReelsOf(run).length),
        }
      : undefined,
  tell: (run, bet) => ({
    info: {
      currentWheelSectorId: run.sector,
      currentActiveCard: placeOf(run),
      activeSlidePosition: run.slid,
      items: path.slice(0, itemCount).map(({ winType, worth }, itemId) => ({
        itemId,
        winType,
        coinsWinAmount: winType === 'COINS_MULTIPLIER' ? worth * bet : 0,
      })),
      totalCoinsWin: worthOf(run, 'COINS_MULTIPLIER') * bet,
      socialCoinsWin: run.isOver ? teamWin * bet : 0,
      wildReelsPositions: Array.from({ length: reels }, (_, reel) => Number(wildReelsOf(run).includes(reel))),
      bonusFreeSpinsRewardData: { freeSpins: firstSpins + worthOf(run, 'freeSpins'), gameFields: fieldsOf(run) },
    },
  }),
});
