import { own, type Spin } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { wildReels } from '../../machine/kit/wild-reels.ts';
import { machine } from '../../machine/machine.ts';
import { range } from '../../runtime/numbers.ts';
import { int, maybe } from '../../runtime/record.ts';
import { bonusMap } from './map-view.ts';
import { shipMeter } from './ship-meter.ts';

const [scatter, otherScatter, wild] = [17, 15, 2];
const field = { reels: 5, rows: 4 } as const;
const inFreeSpins = { ...field, during: 'freeSpin' } as const;

/** The reels that are wild in all fields of a series, by its mode. None is the first, on which no wild could begin a win. */
export const freeSpinsWildReelsIndexesMapping: Readonly<Record<number, readonly number[]>> = {
  0: [],
  1: [2],
  2: [1, 3],
  3: [1, 2, 3],
};
const wildReelsMode = own('wildReelsMode', maybe(int));
const gameFieldsMode = own('gameFieldsMode', int);

/** How many reels are wild, and on how many fields. Where the answer doesn't say it, the mode of the free spins does, and what turns next. */
const seriesTexts = (spin: Spin) => {
  const wildReels = freeSpinsWildReelsIndexesMapping[wildReelsMode(spin) ?? spin.freeSpins.mode]?.length ?? 0;
  return {
    wild_reels_text: wildReels,
    additional_information: { state: wildReels > 1 ? 'win1' : 'win0' },
    reel_games_text: gameFieldsMode(spin) || spin.toSpin.length,
  };
};

/** A ship sails from isle to isle: to the captain's wheel, and to free spins with wild reels on up to five fields. */
export const m424 = machine(424, {
  fields: [{ ...field, during: 'always' }, inFreeSpins, inFreeSpins, inFreeSpins, inFreeSpins],
  plays: [({ kind }, spin) => (kind === 'freeSpin' && spin ? range(gameFieldsMode(spin)) : undefined)],
  icons: { wild, scatter },
  scatterIcons: [otherScatter],
  features: {
    wildReels: wildReels({ reels: [] }), // the server says which
    shipMeter,
    captainsWheel: machineGame({ name: 'captainsWheel', type: 'CaptainsWheel', asPrize: true }),
    freeSpins: freeSpins({ count: 6, startTexts: seriesTexts }),
    bonusMap,
    megaWin: megaWin(),
  },
});
