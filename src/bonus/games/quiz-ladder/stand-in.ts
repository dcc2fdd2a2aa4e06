/*
 * Plays the rounds of the quiz ladder and tells them in a form that `readQuiz` can read. `begin`
 * asks the first question, `choices` lists what may be picked, and `play` changes the show in
 * place until `end` is set. From then on `prize` pays, and it takes the rung from `wonRung` just
 * as the total in `tell` does, so the two agree.
 */
import type { Random } from '../../../runtime/random.ts';
import { playsBonusGame } from '../../games.stand-in.ts';
import entries from './bonus-games.ts';
import { quizJackpots } from './skins.ts';

const { minor, major, grand } = quizJackpots;
/** In bets, from below. */
const ladder = [2, minor, 7, 10, major, 35, 60, grand];
/**
 * Places in `ladder` at which minor, major and grand stand.
 */
const jackpots = new Set([1, 4, 7]);
/**
 * `safe` must run downwards, as `wonRung` takes the first match. `walkAway` is a choice, not a
 * rung.
 */
const [safe, walkAway, answers] = [[4, 1], 7, [0, 1, 2, 3]];

interface Question {
  readonly right: number;
  readonly helpId: number;
  /** Whole percent, as the audience has voted. */
  readonly votes: readonly number[];
  readonly hidden: readonly number[];
}
interface Show {
  question: Question;
  won: number;
  /**
   * Keeps its question, because `question` has moved on after a right answer.
   */
  last?: { readonly question: Question; readonly answer: number };
  end: '' | 'lost' | 'left' | 'top';
}

/** The audience is right more often than not, and the higher the rung, the less it knows. */
function ask(random: Random, rung: number): Question {
  const right = random.pick(answers)!;
  // The random pick may also hit the right answer: on rung 0 the favourite is right in 0.86 + 0.14
  // / 4, about 90 percent.
  const favourite = random.chance(0.86 - rung * 0.05) ? right : random.pick(answers)!;
  const most = random.nextInRange(48, 75);
  // Two sorted cuts split the rest in three: with 60 for the favourite and cuts at 10 and 25, the
  // others get 10, 15 and 15.
  const [first, second] = [random.next(100 - most), random.next(100 - most)].toSorted((a, b) => a - b) as [number, number];
  const others = random.shuffle([first, second - first, 100 - most - second]);
  const votes = answers.map((answer) => (answer === favourite ? most : others.pop()!));
  const helpId = rung < 5 || random.chance(0.5) ? random.next(3) : -1;
  const wrong = random.shuffle(answers.filter((answer) => answer !== right));
  return { right, helpId, votes, hidden: helpId === 1 ? wrong.slice(0, 2) : [] };
}
/**
 * Lost with 3 won gives 1; lost with 0 won gives -1, which pays nothing.
 */
const wonRung = ({ end, won }: Show) => (end === 'lost' ? (safe.find((rung) => rung <= won) ?? -1) : won);

export const quizLadder = playsBonusGame<Show>({
  types: entries.flatMap(({ types }) => types),
  begin: (random) => ({ question: ask(random, 0), won: -1, end: '' }),
  choices: ({ question, won }) => [
    ...answers.filter((answer) => !question.hidden.includes(answer)),
    ...(won >= 0 && !safe.includes(won) ? [walkAway] : []),
  ],
  play(show, choice, random) {
    if (choice === walkAway) {
      show.end = 'left';
      return;
    }
    const { question } = show;
    show.last = { question, answer: choice };
    // Climbs before comparing, so a right answer at 6 reaches 7, the top.
    if (choice !== question.right) show.end = 'lost';
    else if (++show.won === ladder.length - 1) show.end = 'top';
    else show.question = ask(random, show.won + 1);
  },
  prize: (show) => (show.end ? { bets: ladder[wonRung(show)] ?? 0 } : undefined),
  tell(show, bet) {
    const { question, won, last, end } = show;
    const told = ({ votes, hidden }: Question, stateOf: (id: number) => string) =>
      answers.map((id) => ({ id, state: stateOf(id), probability: votes[id], isHidden: hidden.includes(id) }));
    return {
      info: {
        combinations: ladder.map((bets, id) => ({ id, type: jackpots.has(id) ? 'JACKPOT' : 'COINS', value: bets * bet })),
        gameRoundId: won,
        questionId: Math.min(won + 1, ladder.length - 1),
        roundId: won + (end === 'lost' ? 2 : 1),
        items: told(question, () => 'DEFAULT'),
        answeredItems:
          last && end !== 'left'
            ? told(last.question, (id) => (id === last.question.right ? 'WIN' : id === last.answer ? 'LOSE' : 'DEFAULT'))
            : [],
        helpId: question.helpId,
        totalWin: end ? (ladder[wonRung(show)] ?? 0) * bet : 0,
      },
    };
  },
});
