import { int, list, num, reader } from '../../../runtime/record.ts';
import { par, type Step, wait } from '../../../runtime/steps.ts';
import type { Host } from '../../../runtime/host.ts';
import { withFraction } from '../../../runtime/words.ts';
import type { Actions } from '../../machine-kit/actions.ts';
import type { RoundAnswer } from '../api.ts';
import { popupScene } from '../popup-scene.ts';
import { roundGame } from '../round-game.ts';

export const igloos = 5;
const introMs = 1800;
const readPool = reader({ PROGRESSIVE_POOL: num, MULTIPLIERS: list(int) });

const model = (answer: RoundAnswer) => {
  const { PROGRESSIVE_POOL: progressivePool, MULTIPLIERS: multipliers } = readPool(answer.additionalValues ?? {});
  return { progressivePool, multipliers, multiplier: answer.multiplayer, totalWin: answer.totalWin, item: answer.userSelection };
};
type Igloos = ReturnType<typeof model>;

/** It stays for so many milliseconds, and is over when it has gone. */
const waitForDisappear = (callback: Step<Host>, ms: number): Step<Host> =>
  popupScene('RoundIgloos/bonus/intro/scene.object', ({ set, play }: Actions) => [
    set('intro', 'show'),
    wait(Math.trunc(ms)),
    callback,
    play('intro', 'default'),
  ]);

const winRound = ({ totalWin, progressivePool, multiplier }: Igloos): Step<Host> =>
  popupScene('RoundIgloos/bonus/win/scene.object', ({ text, play, click }) => [
    text('total_win_text', withFraction(totalWin)),
    text('progressive_text', withFraction(progressivePool)),
    text('mult_text', `x${multiplier}`),
    play('win', 'show'),
    click('back_to_game'),
    play('win', 'hide'),
  ]);

/** Penguins slide in, one of five igloos is opened, and what is in it multiplies the pool. */
export default roundGame({
  scenes: ['RoundIgloos/scene@.object'],
  needs: [`item_[0..${igloos - 1}]`],
  model,
  plays: () => {
    const prepare = ({ progressivePool }: Igloos, { text, sound }: Actions) => [
      text('txt_pool', withFraction(progressivePool)),
      sound('sound_bg'),
    ];
    return {
      choices: () => ({ items: `item_[0..${igloos - 1}]` }),
      start: (step, actions) => [prepare(step, actions), waitForDisappear(actions.set('game', 'show'), introMs)],
      restore: prepare,
      answered: (step, actions) => {
        const { text, play } = actions;
        const others = step.multipliers.flatMap((value, item) => (item === step.item ? [] : { value, item }));
        return [
          text(`item_${step.item}/value`, `x${step.multiplier}`),
          play(`item_${step.item}`, 'penguin'),
          wait(300),
          others.map(({ value, item }) => text(`item_${item}/value`, `x${value}`)),
          par(...others.map(({ item }) => play(`item_${item}`, 'dim_penguin'))),
          wait(700),
          actions.stop('sound_bg'),
          winRound(step),
        ];
      },
    };
  },
});
