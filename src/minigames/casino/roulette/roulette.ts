/*
 * Plays a visit to the roulette table, from the welcome to the final result. Each round takes
 * bets, plays them, rolls the ball to the number in the answer, shows what has won and settles the
 * chips that are left. Rounds follow one another until the board has no chips or the player
 * leaves. What lasts from round to round lies in `table`; the view is only told which state to
 * show.
 */
import { totalNumberOfChips } from '../../../bonus/chips/api.ts';
import { holder, label, states, type View } from '../../../framework/views/view.ts';
import { Random } from '../../../runtime/random.ts';
import { par, play, wait } from '../../../runtime/steps.ts';
import { CasinoBonus } from '../api.ts';
import { numberColorMap, roulettePlaces, winsAt } from '../places.ts';
import { type CasinoTable, tableParts } from '../table.ts';
import { casinoTable } from '../visit.ts';
import { rollBall } from './ball.ts';

/** How long the ball runs until the result shows. */
const spinMs = 17_300;

/** For the player to see where the ball lies. */
const lookMs = 1200;

const parts = {
  ...tableParts,
  betDialog: states('betDialog', 'show', 'hide'),
  roulette: states('roulette', 'default', 'rests'),
  disc: holder('disc'),
  ball: holder('ball'),
  resultsDialog: states('resultsDialog', 'default', 'hideRed', 'hideBlack', 'hideGreen', 'red', 'black', 'green'),
  number: label('numberTxt'),
};

export const RouletteTable = casinoTable('Casino/RouletteBonus/scene@.object', parts, (view) => ({
  name: 'Casino bonus. Casino bonus',
  events: CasinoBonus,
  places: roulettePlaces,
  takesChipsFirst: true,
  stakes: ({ chipsDtoModel, casinoBonusBlConfigModel: { multiplier } }) => ({ multiplier, chips: totalNumberOfChips(chipsDtoModel) }),
  play: (table) => playRoulette(view, table),
}));

/**
 * Gives `LEFT` as soon as the player goes or a play has no answer, and then skips the final
 * result. A visit that starts without chips goes straight to that result.
 */
async function playRoulette(view: View<typeof parts>, table: CasinoTable): Promise<'OVER' | 'LEFT'> {
  const { host, board, character } = table;
  await table.openBonus();
  if (!board.isEmptyChips) {
    if ((await table.closeWelcome()) === 'LEFT') return 'LEFT';
    character.playPlaceUsersBetAnim();
    view.betDialog.state = 'show'; // chips can be laid meanwhile
  }
  while (!board.isEmptyChips) {
    character.startRandomAnimationTimer();
    const bets = await table.takeBets();
    character.stopRandomAnimationTimer();
    if (bets === 'LEFT') return 'LEFT';
    view.roulette.state = 'default';
    // Has to be read before the play: a higher total afterwards is how `showResult` knows that the
    // round has won.
    const before = table.accumulatedWin;
    // Not awaited yet, so the sign goes and the wheel comes into focus while the answer is on its
    // way.
    const result = table.play();
    view.betDialog.state = 'hide';
    view.resource.state = 'ShowRoulette';
    // Any start will do: `rollBall` turns on from this angle and places the pocket relative to the
    // disc.
    view.disc.angle = new Random().nextInRange(1, 361);
    const answer = await result;
    if (!answer) return 'LEFT';
    // After `AGAIN` no ball rolls and nothing is settled; with chips on the board the player bets
    // once more.
    if (answer !== 'AGAIN') await showResult(answer.dices[0]!, answer.chipsLeft, before);
    if (board.isEmptyChips) break;
    await host.animate(play(view.resource, 'IdleGame'));
    view.betDialog.state = 'show';
    character.playPlaceUsersBetAnim();
  }
  await table.showResult();
  return 'OVER';

  async function showResult(number: number, chipsLeft: number, before: number): Promise<void> {
    const color = numberColorMap.get(number);
    if (!color) throw new Error(`The wheel has no number ${number}.`);
    await host.animate(rollBall(view.disc, view.ball, number, spinMs));
    view.roulette.state = 'rests';
    // For 17 these are `n17`, `dozen2`, `low`, `odd` and `black`; for 0 it is `n0` alone.
    const winning = winsAt(number);
    board.unableEmptyPlace();
    view.number.text = String(number);
    await host.animate(play(view.resource, 'ShowResults'), play(view.resultsDialog, color.name));
    board.updateChipPlaces(winning);
    character.tells(table.accumulatedWin > before ? 'casino_you_win' : 'casino_number', number);
    await host.animate(par(play(view.speech, 'show'), play(view.character, 'speaks')), wait(lookMs));
    await table.showRoundWin(before);
    table.settle(chipsLeft);
    board.disableButtonChips();
    // Must belong to the colour shown above, since each hide state takes away only its own plate.
    view.resultsDialog.state = color.hideColor;
  }
}
