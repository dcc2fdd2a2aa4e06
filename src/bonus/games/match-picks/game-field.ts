import { range } from '../../../runtime/numbers.ts';
import { int, list, reader } from '../../../runtime/record.ts';
import { par, wait } from '../../../runtime/steps.ts';
import type { Actions } from '../../machine-kit/actions.ts';
import { miniGame } from '../../machine-kit/bonus-game.ts';
import { freeSpinsPopup, giveFreeSpins } from '../../machine-kit/end-popup.ts';
import { itemWaiter } from '../../machine-kit/waiters.ts';

const readField = reader({ picked: list(int), cells: list({ id: int, freeSpins: int }), total: int });
const [reels, rows] = [5, 3];
const cells = range(reels * rows);
const reelOf = (cell: number) => Math.floor(cell / rows);

/** On the field of the free spins: one feather from each reel, and each brings free spins. */
export default miniGame({
  scenes: ['FreeSpinsGameModule/FreeSpinsGame_4/scene@.object'],
  needs: ['item_[0..14]'],
  plays(game) {
    const touchable = (picked: readonly number[], { touchable: touch, set }: Actions, isOn = true) => [
      cells.map((cell) => touch(`item_${cell}`, isOn && !picked.some((other) => reelOf(other) === reelOf(cell)))),
      range(reels).map((reel) => set(`reel_${reel}`, picked.some((cell) => reelOf(cell) === reel) ? 'done' : 'open')),
    ];
    return {
      waitForUserInput: itemWaiter({ items: 'item_[0..14]' }),
      buildStartDto({ info }) {
        const field = readField(info);
        return { state: field.picked.length > 0 ? 'RESTORE' : 'START', ...field };
      },
      buildClickDto: ({ info, gameOver }) => ({ state: gameOver ? 'FINISH' : 'CLICK', ...readField(info) }),
      buildStartAnimation: (_, actions) => [actions.sound('sound_bg'), actions.play('game', 'show'), touchable([], actions)],
      buildRestoreAnimation: ({ picked, cells: told, total }, actions) => [
        actions.sound('sound_bg'),
        told.map(
          ({ id, freeSpins }) =>
            picked.includes(id) && [actions.text(`item_${id}/value`, `+${freeSpins}`), actions.set(`item_${id}`, 'open')],
        ),
        actions.text('txt_total', total),
        touchable(picked, actions),
      ],
      buildClickAnimation: (_, actions, { picked }) => touchable(picked, actions, false).slice(0, 1),
      buildClickResponseAnimation({ picked, cells: told, total, state }, actions) {
        const { text, play } = actions;
        const last = picked.at(-1);
        const reel = told.filter(({ id }) => last !== undefined && reelOf(id) === reelOf(last));
        return [
          reel.map(({ id, freeSpins }) => text(`item_${id}/value`, `+${freeSpins}`)),
          play(`item_${last}`, 'open'),
          text('txt_total', total),
          play('total', 'win'),
          par(...reel.map(({ id }) => id !== last && play(`item_${id}`, 'left'))),
          state === 'CLICK'
            ? touchable(picked, actions)
            : [wait(500), freeSpinsPopup(total, actions, giveFreeSpins(game, { freeSpins: total }, actions))],
        ];
      },
    };
  },
});
