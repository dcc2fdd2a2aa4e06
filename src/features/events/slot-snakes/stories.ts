/*
 * Sets up four views of the feature, two of the board and two of popups, each with the id that
 * must be seen.
 */
import { stories } from '../../../stand-in/story.ts';
import { coinsPopups, FreeSpinsPopup } from './rewards.ts';
import { boardOf, moveBy } from './stand-in.ts';

const machine = 625;

export default stories(
  { machine },
  {
    board: { given: (player) => void (boardOf(player, machine).pinPosition = 7), sees: 'snakesWindow' },
    walks: {
      // A fresh board has a bet of 0, which would make any prize 0.
      given: (player) => void (boardOf(player, machine).bet = 5000),
      happens: (player) => moveBy(player, machine, 5),
      sees: 'snakesWindow',
    },
    prize: { opens: (host) => host.show(coinsPopups.BOARD[1], 250_000), sees: 'coinsText' },
    freeSpins: { opens: (host) => host.show(FreeSpinsPopup, { amount: 5, totalBet: 20_000 }), sees: 'spinAmountText' },
  },
);
