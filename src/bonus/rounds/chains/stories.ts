import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../../games/held.stand-in.ts';

const [coins, gold, jackpot] = ['COINS', 'SUB_ITEMS', 'PROGRESSIVE_JACKPOT'].map((winType) => (value: number, id = 0) => ({
  winType,
  value,
  id,
})) as [Prize, Prize, Prize];
type Prize = (value: number, id?: number) => object;

export default stories(
  {},
  {
    crystals: {
      ...playsHeld('CrystalHoard', {
        rounds: [
          { picked: [0, 4, 7], values: [70, 20, 10, 40, 80, 10, 30, 60, 50] },
          { picked: [2, 3, 8], values: [70, 20, 40, 40, 80, 10, 30, 60, 50] },
        ],
      }),
      taps: ['item_1'],
      sees: 'item_0',
    },
    frogs: {
      ...playsHeld('FrogPond', {
        prizes: [
          coins(2),
          coins(1),
          gold(1),
          coins(3),
          jackpot(8, 3),
          coins(1),
          coins(4),
          gold(1),
          coins(2),
          coins(1),
          gold(1),
          coins(2),
          jackpot(15, 2),
          gold(1),
        ],
        picks: [[{ pad: 7, from: -1 }, { pad: 6, from: 7 }, { pad: 3, from: 7 }, { pad: 12, from: 7 }]], // prettier-ignore
      }),
      taps: ['item_2'],
      sees: 'item_0',
    },
  },
);
