import { commas } from '../../../runtime/words.ts';
import { par, type Step, wait } from '../../../runtime/steps.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Actions } from '../../machine-kit/actions.ts';
import { endPopup } from '../../machine-kit/end-popup.ts';
import type { RoundAnswer } from '../api.ts';
import { restore40 } from '../mini-games.ts';
import { roundGame } from '../round-game.ts';

export const [rooms, lockers] = [3, 12];

/** Each answer tells all that has been opened, and the last one the whole room. */
const model = (answer: RoundAnswer) => ({
  ...restore40(answer),
  totalWin: answer.amount,
  board: (answer.zIcons ?? []).map(({ value }) => value),
});
type Safes = ReturnType<typeof model>;

/** Behind one of three doors are lockers full of gems. How many alarms its room forgives, the player learns inside. */
export default roundGame({
  scenes: ['RoundSafes/scene@.object'],
  needs: [`room_[0..${rooms - 1}]`, `item_[0..${lockers - 1}]`, 'txt_fails', 'lockers'],
  model,
  isBack: (answer) => restore40(answer).bonusRoom >= 0,
  plays(game) {
    const opened = new Set<number>();
    const count = ({ failsCount, pickHistory, totalWin }: Safes, { text }: Actions): Step<Host> => [
      text('txt_fails', failsCount - pickHistory.filter(({ isWin }) => !isWin).length),
      text('txt_total', commas(totalWin)),
    ];
    const write = (item: number, amount: number, { text }: Actions) => text(`item_${item}/value`, amount > 0 ? commas(amount) : '');
    /** All doors open, so that everybody sees what the others would have forgiven. */
    const enter = ({ chooseRoundHistory: { icons, selection } }: Safes, { text, play, set }: Actions): Step<Host> => [
      icons.map((fails, room) => text(`room_${room}/value`, fails)),
      [play(`room_${selection}`, 'open'), set(`room_${selection}`, 'tells')],
      par(...icons.map((_, room) => room !== selection && [play(`room_${room}`, 'dim_open'), set(`room_${room}`, 'tells')])),
      wait(900),
      play('rooms', 'gone'),
      play('lockers', 'show'),
    ];
    return {
      choices: ({ bonusRoom }) => ({
        items: [`room_[0..${rooms - 1}]`, `item_[0..${lockers - 1}]`],
        isLive: (item) => (bonusRoom < 0 ? item < rooms : item >= rooms && !opened.has(item - rooms)),
      }),
      start: (_, { sound, text, play }) => [sound('sound_bg'), text('txt_fails', '?'), play('game', 'show')],
      restore: (step, actions) => {
        for (const { selection } of step.pickHistory) opened.add(selection);
        const { set, sound } = actions;
        return [
          sound('sound_bg'),
          [set('rooms', 'gone'), set('lockers', 'static')],
          step.pickHistory.map(({ selection, levelAmount, isWin }) => [
            write(selection, levelAmount, actions),
            set(`item_${selection}`, isWin ? 'win_static' : 'lose_static'),
          ]),
          count(step, actions),
        ];
      },
      answered: (step, actions) => {
        const last = step.pickHistory.at(-1);
        if (!last) return [enter(step, actions), count(step, actions)];
        const { play, set, stop } = actions;
        opened.add(last.selection);
        const left = step.board.flatMap((amount, item) => (opened.has(item) ? [] : [{ item, amount }]));
        return [
          write(last.selection, last.levelAmount, actions),
          play(`item_${last.selection}`, last.isWin ? 'win' : 'lose'),
          count(step, actions),
          set(last.isWin ? 'txt_total_box' : 'txt_fails_box', 'more'),
          step.moment === 'finish' && [
            left.map(({ item, amount }) => write(item, amount, actions)),
            par(...left.map(({ item, amount }) => play(`item_${item}`, amount > 0 ? 'dim_win' : 'dim_lose'))),
            wait(1200),
            stop('sound_bg'),
            endPopup(game, step.totalWin, actions),
          ],
        ];
      },
    };
  },
});
