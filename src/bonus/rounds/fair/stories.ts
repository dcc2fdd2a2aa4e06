import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../../games/held.stand-in.ts';

const train = {
  loops: [
    [1, 2, 1, 5, 3],
    [2, 1, 10, 1, 2],
  ],
  won: [2, 5, 3],
  onTheWay: 8,
  isStopped: false,
};

const laid = [[4, 3, 5], [2, 4, 7], [10, 1, 3], [0, 2, 15]]; // prettier-ignore

export default stories(
  {},
  {
    'a fete': { ...playsHeld('SummerFete', { laid, visits: [{ stall: 1, thing: 2 }] }), sees: 'game_0' },
    'a fete, within a stall': { ...playsHeld('SummerFete', { laid, visits: [{ stall: 0, thing: 1 }, { stall: 3 }] }), sees: 'item_2' },
    'an express': { ...playsHeld('NonstopExpress', train), sees: 'btn_signal', warns: /train.* is cut off/ }, // it drives past
    'a high striker': { ...playsHeld('HighStriker', { reached: [2] }), sees: 'btn_strike' },
    'a high striker, the win': { ...playsHeld('HighStriker', { reached: [3, 1, 2] }), sees: 'btn_backToGame' },
  },
);
