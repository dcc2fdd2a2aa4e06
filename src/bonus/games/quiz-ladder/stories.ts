/*
 * Holds both shows at chosen moments, each given by its state, the taps that follow and a node
 * that must then be seen.
 */
import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../held.stand-in.ts';

/**
 * The votes add up to 100, with the right answer, 2, in the lead.
 */
const question = (helpId: number, hidden: readonly number[] = []) => ({ right: 2, helpId, votes: [12, 18, 55, 15], hidden });
/**
 * Help 1 hides two wrong answers, 0 and 3, so 1 and 2 remain. `more` comes last and can replace
 * `end`.
 */
const show = (won: number, helpId: number, more = {}) => ({
  question: question(helpId, helpId === 1 ? [0, 3] : []),
  won,
  end: '',
  ...more,
});

export default stories(
  {},
  {
    'before the show': { ...playsHeld('StageLightsQuiz'), sees: 'interact_item_9' },
    'the poll': { ...playsHeld('StageLightsQuiz', show(2, 0)), taps: ['interact_item_2'], sees: 'final_answer' },
    'the other show, two answers hidden': { ...playsHeld('FlickerQuiz', show(5, 1)), sees: 'interact_item_1' },
    'walking away': { ...playsHeld('StageLightsQuiz', show(3, 2)), taps: ['walk_away'], sees: 'btn_yes' },
    'the rules': { ...playsHeld('FlickerQuiz', show(3, 2)), taps: ['rules_info_btn', 'btn_next'], sees: 'btn_previous' },
    'the grand jackpot': {
      ...playsHeld('StageLightsQuiz', show(7, 2, { end: 'top', last: { question: question(2), answer: 2 } })),
      sees: 'btn_close',
    },
  },
);
