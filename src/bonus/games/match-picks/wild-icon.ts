import { int, list, reader } from '../../../runtime/record.ts';
import { par, wait } from '../../../runtime/steps.ts';
import { miniGame } from '../../machine-kit/bonus-game.ts';
import { giveFreeSpins } from '../../machine-kit/end-popup.ts';
import { itemWaiter } from '../../machine-kit/waiters.ts';

const readIcons = reader({ picked: list(int), icons: list(int), freeSpins: int });
const items = [0, 1, 2, 3, 4];

/** One of five bells hides the icon that is wild in the free spins to come. Their mode is the icon's number. */
export default miniGame({
  scenes: ['BonusAlpineBells/scene@.object'],
  needs: ['item_[0..4]'],
  plays: (game) => ({
    waitForUserInput: itemWaiter({ items: 'item_[0..4]' }),
    buildStartDto: ({ info }) => ({ state: 'START', ...readIcons(info) }),
    buildClickDto: ({ info }) => ({ state: 'FINISH', ...readIcons(info) }),
    buildStartAnimation: (_, { sound, play, touchable }) => [sound('sound_bg'), play('game', 'show'), touchable('item_[0..4]')],
    buildRestoreAnimation: () => undefined,
    buildClickAnimation: (_, { touchable }) => touchable('item_[0..4]', false),
    buildClickResponseAnimation: ({ picked: [picked = 0], icons, freeSpins }, actions) => {
      const { set, play, text, click, stop } = actions;
      return [
        items.map((item) => set(`icon_${item}`, `icon_${icons[item]}`)),
        play(`item_${picked}`, 'ring'),
        play(`item_${picked}`, 'win'),
        par(...items.map((item) => item !== picked && play(`item_${item}`, 'left'))),
        wait(500),
        set('wonIcon', `icon_${icons[picked]}`),
        text('txt_free_spins', freeSpins),
        stop('sound_bg'),
        play('wild', 'show'),
        click('btn_close'),
        play('wild', 'hide'),
        giveFreeSpins(game, { freeSpins, freeSpinMode: icons[picked] ?? 0 }, actions),
      ];
    },
  }),
});
