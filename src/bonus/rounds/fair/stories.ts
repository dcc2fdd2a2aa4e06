import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../../games/held.server.ts';

const train = {
  loops: [
    [1, 2, 1, 5, 3],
    [2, 1, 10, 1, 2],
  ],
  won: [2, 5, 3],
  onTheWay: 8,
  isStopped: false,
};

export default stories(
  {},
  {
    'an express': { ...playsHeld('NonstopExpress', train), sees: 'btn_signal' },
    'a high striker': { ...playsHeld('HighStriker', { reached: [2] }), sees: 'btn_strike' },
    'a high striker, the win': { ...playsHeld('HighStriker', { reached: [3, 1, 2] }), sees: 'btn_backToGame' },
  },
);
