import type { Host } from '../../runtime/host.ts';
import { flag, maybe } from '../../runtime/record.ts';
import type { Step } from '../../runtime/steps.ts';
import type { BonusGame, RunningBonusGame } from '../api.ts';
import { chosen } from '../engine/input.ts';
import { idsOf } from '../engine/values.ts';
import type { Actions } from '../machine-kit/actions.ts';
import { miniGameWith } from '../machine-kit/bonus-game.ts';
import { choiceOf, type Items } from '../machine-kit/waiters.ts';
import { RoundAnswer, type RoundMoment } from './api.ts';

/** Whoever comes back after the end also gets the `last` answer. */
const RoundForm = { ...RoundAnswer, gameOver: flag, last: maybe(RoundAnswer) };

/** What the steps of a round know of an answer, and when it came. */
export type Told<M> = M & { readonly moment: RoundMoment };

interface RoundChoices extends Items {
  readonly isOpen?: (button: number) => boolean;
  /** The round goes on with this item, and the player only looks. */
  readonly byItself?: number | undefined;
}

interface RoundShow<M> {
  /** What can be chosen now. Buttons rest at all other times; `isOpen` says which of the `interact` ones can be touched. */
  readonly choices: (last: Told<M>) => RoundChoices;
  readonly start: (first: Told<M>, actions: Actions) => Step<Host>;
  /** The board as it was left. */
  readonly restore: (first: Told<M>, actions: Actions) => Step<Host>;
  /** Between the tap and the answer. Buttons that the client handles by itself tell that they are no `choice`. */
  readonly picked?: (item: number, actions: Actions, last: Told<M>, isChoice: boolean) => Step<Host>;
  /** The last answer has the moment "finish", and ends with what tells the win. */
  readonly answered: (step: Told<M>, actions: Actions) => Step<Host>;
}

interface Round<M> {
  readonly scenes: readonly [string, ...string[]];
  readonly needs?: readonly string[];
  readonly model: (answer: RoundAnswer, moment: RoundMoment) => M;
  /** Whether the player has been here before. Unless said, they have if they have chosen something. */
  readonly isBack?: (answer: RoundAnswer) => boolean;
  readonly plays: (game: RunningBonusGame, host: Host) => RoundShow<M>;
}

export const hasChosen = ({ userChoices }: RoundAnswer): boolean => (userChoices?.length ?? 0) > 0;

const states = { start: 'START', restore: 'RESTORE', click: 'CLICK', finish: 'FINISH' } as const;

/** A game with the answers of a legacy machine's bonus round: played at the bonus service, or within a machine's own spins. */
export const roundGame = <M extends object>({ scenes, needs = [], model, isBack = hasChosen, plays }: Round<M>): BonusGame =>
  miniGameWith(
    RoundForm,
    RoundForm,
  )({
    scenes,
    needs,
    plays(game, host) {
      const show = plays(game, host);
      const stepOf = <K extends RoundMoment>(answer: RoundAnswer, moment: K) => ({
        state: states[moment],
        last: { ...model(answer, moment), moment } as Told<M>,
      });
      const celebrate = ({ set }: Actions) => game.isPromotion && set('promotion', 'show');
      let last: Told<M>;
      let tapped = -1;
      /** The first item may be told without its 0, also that of an earlier visit. */
      const withChoice = (answer: RoundAnswer) => (answer.userSelection < 0 && tapped <= 0 ? { ...answer, userSelection: 0 } : answer);
      return {
        buildStartDto: (answer) => stepOf(answer, answer.gameOver || isBack(answer) ? 'restore' : 'start'),
        buildClickDto: (answer) => stepOf(withChoice(answer.last ?? answer), answer.gameOver ? 'finish' : 'click'),
        buildStartAnimation: (start, actions) => [celebrate(actions), show.start((last = start.last), actions)],
        buildRestoreAnimation: (start, actions) => [celebrate(actions), show.restore((last = start.last), actions)],
        buildClickAnimation: ({ userChoose, userActionType }, actions) =>
          show.picked?.(userChoose, actions, last, userActionType === 'PLAY'),
        buildClickResponseAnimation: (click, actions) => show.answered((last = click.last), actions),
        async waitForUserInput(me, resources) {
          const choices = show.choices(last);
          const { isLive = () => true, isOpen = () => true, byItself } = choices;
          if (byItself !== undefined) return chosen(byItself);
          const enable = (isOn: boolean) => {
            [choices.items]
              .flat()
              .flatMap(idsOf)
              .forEach((id, i) => (resources.getResource(id).enabled = isOn && isLive(i)));
            [choices.interact ?? []]
              .flat()
              .flatMap(idsOf)
              .forEach((id, i) => (resources.getResource(id).enabled = isOn && isOpen(i)));
          };
          enable(true);
          try {
            const choice = await choiceOf(me, resources, choices);
            if (choice.userActionType === 'PLAY') tapped = choice.userChoose;
            return choice;
          } finally {
            enable(false);
          }
        },
      };
    },
  });
