import { commas, short } from '../../../runtime/words.ts';
import { par, type Step, wait } from '../../../runtime/steps.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Actions } from '../../machine-kit/actions.ts';
import { endPopup } from '../../machine-kit/end-popup.ts';
import type { RoundAnswer, RoundMoment } from '../api.ts';
import { miniGame321 } from '../mini-games.ts';
import { roundGame } from '../round-game.ts';

const boxes = 12;
/** Those who have been found dance in turn, two by two. */
const groups = [[0, 2], [1, 3]] as const; // prettier-ignore

const model = (answer: RoundAnswer, moment: RoundMoment) => {
  const isShown = moment === 'start' || moment === 'restore';
  return {
    board: isShown ? miniGame321.restore(answer) : undefined,
    click: isShown ? undefined : miniGame321.click(answer),
  };
};

/** Boxes in a harbour hide coins, or stowaways who bring further picks. */
export default roundGame({
  scenes: ['RoundStowaways/scene@.object'],
  needs: [`item_[0..${boxes - 1}]`, 'person_[0..3]', 'item_[0..11]/dimmed_characters'],
  model,
  plays(game, host) {
    const selected = new Set<number>();
    const found = new Set<number>();
    let picks = 0;
    let isMoving = false;

    const initProperties = (left: number, totalWin: number, { text }: Actions) => {
      picks = left;
      return [text('txt_picks', picks), text('txt_total', commas(totalWin))];
    };
    const findPerson = (person: number, { set }: Actions) => [() => void found.add(person), set(`person_${person}`, 'found')];
    /** One group after the other, as long as the player chooses. */
    const startPersonsMoveAnimation = ({ play, set }: Actions) => {
      if (isMoving) return;
      isMoving = true;
      host.start(async (me) => {
        for (let turn = 0; isMoving; turn++) {
          await me.delay(3000);
          for (const person of groups[turn % groups.length]!) {
            if (isMoving && found.has(person)) await me.animate(play(`person_${person}`, 'move'), set(`person_${person}`, 'found'));
          }
        }
      });
    };
    const startFinishAnimation = (icons: readonly number[], characterIndexes: readonly number[], actions: Actions): Step<Host> => {
      const characters = [...characterIndexes];
      return par(
        ...icons.map((value, box) => {
          if (selected.has(box)) return undefined;
          if (value > 0) return [actions.text(`item_${box}/value`, short(value)), actions.play(`item_${box}`, 'dim_amount')];
          return [actions.set(`item_${box}/dimmed_characters`, `character_${characters.shift() ?? 0}`), actions.play(`item_${box}`, 'dim_character')]; // prettier-ignore
        }),
      );
    };
    return {
      choices: () => ({ items: `item_[0..${boxes - 1}]`, isLive: (box) => !selected.has(box) }),
      start: ({ board }, actions) => [
        initProperties(board!.picks, board!.totalWin, actions),
        actions.sound('sound_bg'),
        actions.play('game', 'show'),
        () => startPersonsMoveAnimation(actions),
      ],
      restore: ({ board }, actions) => {
        const { picks: left, totalWin, selectedIndexes, selectedValues, characterIndexes } = board!;
        const characters = [...characterIndexes];
        return [
          actions.sound('sound_bg'),
          initProperties(left, totalWin, actions),
          selectedIndexes.map((box, i) => {
            selected.add(box);
            const value = selectedValues[i] ?? 0;
            if (value > 0) return [actions.text(`item_${box}/value`, short(value)), actions.set(`item_${box}`, 'amount_static')];
            const character = characters.shift() ?? 0;
            return [
              findPerson(character, actions),
              actions.set(`item_${box}/items_box`, `character_${character}`),
              actions.set(`item_${box}`, 'character_static'),
            ];
          }),
          () => startPersonsMoveAnimation(actions),
        ];
      },
      picked: (box, { text }) => [() => void selected.add(box), () => text('txt_picks', --picks)],
      answered({ click, moment }, actions) {
        const { selectedIndex, levelAmount, totalWin, boxType, characterIndex, icons, characterIndexes } = click!;
        selected.add(selectedIndex);
        const item = `item_${selectedIndex}`;
        const isCharacter = boxType === 'WIN_PICKS';
        if (isCharacter) picks += Math.abs(levelAmount);
        return [
          isCharacter
            ? [
                actions.set(`${item}/items_box`, `character_${characterIndex}`),
                actions.text(`${item}/value`, `+${Math.abs(levelAmount)}`),
                actions.play(item, 'character'),
                findPerson(characterIndex, actions),
                actions.text('txt_picks', picks),
                actions.set('txt_picks_box', 'more'),
              ]
            : [
                actions.text(`${item}/value`, short(levelAmount)),
                actions.play(item, 'amount'),
                actions.text('txt_total', commas(totalWin)),
                actions.set('txt_total_box', 'more'),
              ],
          moment === 'finish' && [
            () => void (isMoving = false),
            startFinishAnimation(icons, characterIndexes, actions),
            wait(1500),
            endPopup(game, totalWin, actions),
          ],
        ];
      },
    };
  },
});
