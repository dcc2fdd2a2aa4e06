import type { RoundAnswer, RoundMoment } from '../../bonus/rounds/api.ts';
import { miniGame573 } from '../../bonus/rounds/mini-games.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';
import { gameWith } from '../../machine/kit/bonus.ts';
import { playRounds, round } from '../../machine/kit/bonus-round.ts';
import { totalWinDisplay, winPage } from '../../machine/kit/round-popups.ts';
import { feature } from '../../machine/machine.ts';
import { money, play, set, text } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';

export const name = 'battle';
export const [roundScene, winScene] = ['bonus/round1/scene.object', 'bonus/win/scene.object'] as const;
export const items = 12;
export const lives = 3;

type Answer = ReturnType<typeof miniGame573.click>;
type Restored = { readonly totalWin: number } & Partial<ReturnType<typeof miniGame573.restore>>;
interface Move {
  readonly moment: RoundMoment;
  readonly answer: Answer;
  readonly before: Restored;
}
const model = (answer: RoundAnswer, moment: RoundMoment): Move => ({
  moment,
  answer: miniGame573.click(answer),
  before: miniGame573.restore(answer),
});

const node = (id: string) => `${roundScene}.${id}`;
const display = totalWinDisplay(roundScene);

/** What both do, by whom the lantern has helped: nobody, the panda or the tiger. */
export function battleState({ winType, state }: Pick<Answer, 'winType' | 'state'>): string | undefined {
  const goesOn = state === 'CONTINUE';
  if (winType === 0) return 'cross';
  if (winType === 1) return goesOn ? 'panda_swing' : 'hook_fall';
  return winType === 2 ? (goesOn ? 'hook_swing' : 'panda_fall') : undefined;
}

const showLives = (side: 'life' | 'rival', left: number) =>
  Array.from({ length: lives }, (_, i) => set(node(`${side}_${i}`), i < left ? 'default' : 'disappear'));

function fight(answer: Answer): Step<Slot> {
  const state = battleState(answer);
  return (
    state !== undefined && [
      play(node('battle'), state),
      answer.state === 'JACK_WIN' && set(node('fireworks'), 'win'),
      answer.jackLifes !== undefined && showLives('life', answer.jackLifes),
      answer.giantLifes !== undefined && showLives('rival', answer.giantLifes),
    ]
  );
}

/** Lanterns that nobody has lit show what they would have done. */
const reveal = ({ values, icons }: Answer, open: readonly number[]): Step<Slot> => [
  values.map(
    (value, item) =>
      !open.includes(item) && [
        set(node(`item_${item}.win_item`), `win_${value}_static`),
        text(node(`item_${item}.value`), money(icons[item] ?? 0)),
        set(node(`item_${item}`), 'dimmed'),
      ],
  ),
  wait(2500),
];

const lit = (item: number, value: number, amount: number, state: string): Step<Slot> => [
  text(node(`item_${item}.value`), amount ? money(amount) : ''),
  play(node(`item_${item}.win_item`), `win_${value}${state}`),
];

/** The player lights lanterns. Each lets the panda or the tiger strike, until one of them has no life left. */
export const battle = feature({
  when: ({ route }) => route.next === `miniGame/${name}`,
  play: {
    bonus: playRounds(name, {
      0: (first, isNext) => {
        const open: number[] = [];
        return round<Move>({
          scene: roundScene,
          model,
          items: Array.from({ length: items }, (_, i) => `item_${i}`),
          start: ({ before }) => [
            display.setTotalWinValue(before.totalWin),
            showLives('life', lives),
            showLives('rival', lives),
            set(node('intro'), 'show'),
          ],
          restore: ({ before }) => {
            const {
              selectedIndexes = [],
              selectedValues = [],
              icons = [],
              jackLifes = lives,
              giantLifes = lives,
            } = before as ReturnType<typeof miniGame573.restore> &
              Record<'selectedIndexes' | 'selectedValues' | 'icons', number[]> &
              Record<'jackLifes' | 'giantLifes', number>;
            open.push(...selectedIndexes);
            return [
              display.setTotalWinValue(before.totalWin),
              showLives('life', jackLifes),
              showLives('rival', giantLifes),
              selectedIndexes.map((item, i) => lit(item, selectedValues[i] ?? 0, icons[i] ?? 0, '_static')),
            ];
          },
          picked: (item) => [() => void open.push(item), set(node('intro'), 'default')],
          answered: ({ moment, answer }) => [
            lit(answer.selectedIndex, answer.winType ?? 0, answer.levelAmount, ''),
            par(fight(answer), answer.levelAmount > 0 && display.animTotalWin(answer.totalWin)),
            moment === 'finish' && reveal(answer, open),
          ],
          finishPopup: ({ answer }) => answer.totalWin > 0 && winPage(winScene, answer.totalWin),
        })(first, isNext);
      },
    }),
  },
  ...gameWith({ name, icon: undefined, needs: 3, asPrize: true }, 'bonus'),
});
