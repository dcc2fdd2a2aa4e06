import { collectChips, spendChips } from '../../bonus/chips/stand-in.ts';
import { holdMiniGame } from '../../bonus/one-click/stand-in.ts';
import { range } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import type { Player } from '../../stand-in/player.ts';
import { stories } from '../../stand-in/story.ts';
import { chipsAt, tableAt, winTable } from './casino.stand-in.ts';
import { chosenFreeSpins, giveFarewell } from './gifts/gifts.stand-in.ts';
import { mostCards } from './gifts/types.ts';
import type { GameType } from './server.ts';

const table = (machine: number, gameType: GameType, { mayChoose = false, chips = 6, added = 2 } = {}) => ({
  machine,
  given(player: Player) {
    collectChips(player, machine, { amount: chips, bet: 10_000 });
    winTable(player, machine, { gameType, mayChoose, added });
  },
});

const farewell = (player: Player, win: number) => giveFarewell(player, { machine: 461, win, chipsValue: 10_000 }, new Random(1));

export default stories(
  { isAlone: true },
  {
    tray: { machine: 461, given: (player) => collectChips(player, 461, { amount: 4, bet: 10_000 }), sees: 'casinoBtn' },
    'the table while chips are collected': {
      machine: 461,
      given: (player) => collectChips(player, 461, { amount: 4, bet: 10_000 }),
      taps: ['casinoBtn'],
      sees: 'btnBack',
      closes: ['btnBack'],
    },
    roulette: { ...table(461, 'ROULETTE'), sees: 'btnWelcome' },
    'roulette, bets': {
      ...table(461, 'ROULETTE'),
      taps: ['casinoBtn', 'btnWelcome', 'btnChips', 'place_n17', 'place_red'],
      sees: 'btnReveal',
    },
    'roulette, the ball runs': {
      ...table(461, 'ROULETTE'),
      taps: ['casinoBtn', 'btnWelcome', 'btnChips', 'place_n17', 'place_red', 'btnReveal'],
      sees: 'ball',
      closes: ['btnBack'],
    },
    'sic bo': { ...table(454, 'SIC_BO'), taps: ['casinoBtn', 'btnWelcome', 'btnChips', 'place_sum9', 'place_big'], sees: 'btnReveal' },
    'roulette at the machine of another table': { ...table(454, 'ROULETTE'), sees: 'btnWelcome' },
    'choice of tables': { ...table(461, 'ROULETTE', { mayChoose: true }), sees: 'choice_3' },
    baccarat: { ...table(491, 'BACCARAT'), taps: ['casinoBtn', 'btn_start', 'bet_player', 'bet_tie'], sees: 'btn_deal' },
    'baccarat, cards': {
      ...table(491, 'BACCARAT'),
      taps: ['casinoBtn', 'btn_start', 'bet_player', 'btn_deal'],
      sees: 'txt_bankertxt',
      closes: ['close_button'], // no back button leads away before the round is over
    },
    'baccarat, invited early': { ...table(491, 'BACCARAT', { chips: 4, added: 0 }), sees: 'btn_yes' },
    'a wheel for those who have won nothing': {
      machine: 461,
      given: (player) => farewell(player, 0),
      sees: 'btnSpin',
      mustBePlayed: true,
      closes: ['btnSpin', 'btnCollect'],
    },
    'free spins to choose': {
      machine: 491,
      given: (player) => holdMiniGame(player, chosenFreeSpins(491)),
      sees: 'gift_1',
      mustBePlayed: true,
      closes: ['gift_1', 'btnCollect'],
    },
    'many free spins to choose from': {
      machine: 491,
      given(player) {
        const { wedges, ...gift } = chosenFreeSpins(491);
        holdMiniGame(player, { ...gift, wedges: range(mostCards).map((i) => ({ ...wedges[i % wedges.length]!, wedgeId: i + 1 })) });
      },
      sees: `gift_${mostCards - 1}`,
      mustBePlayed: true,
      closes: ['gift_1', 'btnCollect'],
    },
    'last chip played': {
      machine: 461,
      given(player) {
        collectChips(player, 461, { amount: 6, bet: 10_000 });
        winTable(player, 461);
        spendChips(player, 461, chipsAt(player, 461));
        Object.assign(tableAt(player, 461)!, { isOver: true, accumulatedWin: 360_000, round: 6 });
      },
      sees: 'btnCollect',
      closes: ['btnCollect'],
    },
  },
);
