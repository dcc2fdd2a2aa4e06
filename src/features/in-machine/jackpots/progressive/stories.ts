import { poolTypes } from '../../../../machine/progressive-jackpot/api.ts';
import { personWith } from '../../../../stand-in/people.ts';
import type { Player } from '../../../../stand-in/player.ts';
import { stories } from '../../../../stand-in/story.ts';
import { takePool } from './pools.stand-in.ts';
import { findGame } from './stand-in.ts';
import { WinnerPopup } from './winner.ts';

const [crowns, link] = [434, 418];
/** Somebody else is faster. */
const rivalWins = (jackpot: number) => () => takePool(personWith(1_000_007)!, jackpot, 'MAJOR');
/** The question for a bet has been closed. */
const playsOn = () => {};
const bet = 50_000;

export default stories(
  {},
  {
    eligibility: { machine: crowns, unfolds: ['openBtn'], taps: ['//header//levelBtn'], sees: 'betButtons' },
    panel: { machine: crowns, opens: playsOn, sees: 'levelBtn', isInRoom: true },
    linkedPanel: { machine: link, opens: playsOn, sees: 'infoBtn', isInRoom: true },
    betPopup: { machine: link, given: rivalWins(2), unfolds: ['openBtn'], taps: ['//panelBody//infoBtn'], sees: 'chosenBtn' },
    announcement: { happens: rivalWins(1), sees: 'announcement' },
    wheels: { isAlone: true, given: (player: Player) => findGame(player, crowns, bet, { prizeOnWheel: 0 }), sees: 'spinBtn' },
    wheelPrize: { happens: (player: Player) => findGame(player, crowns, bet, { prizeOnWheel: 1 }), taps: ['spinBtn'], sees: 'prizeTxt' },
    wheelJackpot: { happens: (player: Player) => findGame(player, crowns, bet, 'GRAND'), taps: ['spinBtn'], sees: 'closeBtn' },
    ...Object.fromEntries(
      poolTypes.map((pool, i) => [
        `won${pool}`,
        { opens: (host) => host.show(WinnerPopup, { pool, amount: 1_234_567 * 8 ** i }), sees: 'closeBtn' },
      ]),
    ),
  },
);
