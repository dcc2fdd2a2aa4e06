import { wait } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import { miniGame } from '../../machine-kit/bonus-game.ts';
import { giveFreeSpins } from '../../machine-kit/end-popup.ts';
import { itemWaiter } from '../../machine-kit/waiters.ts';

const items = [0, 1];

/** Sun or moon: two kinds of free spins, each with its own field and wilds. */
export default miniGame({
  scenes: ['BonusSunAndMoon/scene@.object', 'BonusSunAndMoon/sceneStart@.object'],
  needs: [
    'item_[0..1]',
    'txt_freeSpins_[0..1]',
    'txt_game_[0..1]',
    'txt_wild_[0..1]',
    'start_popup',
    'btn_close',
    'bg_sound',
    'vo_make_a_choice',
    'background',
  ],
  plays: (game, host) => ({
    waitForUserInput: itemWaiter({ items: 'item_[0..1]' }),
    buildStartDto: ({ combinations }) => ({
      state: 'START',
      amounts: combinations.map(({ rewards: [reward] }) => reward?.info.amount ?? 0),
    }),
    buildClickDto: ({ selectedItems: [selected] }) => ({ state: 'FINISH', chosen: selected?.itemId ?? 0 }),
    buildStartAnimation: ({ amounts }, { text, play, click, sound, set, touchable }) => [
      items.map((item) => [
        text(`txt_freeSpins_${item}`, amounts[item] ?? 0),
        text(`txt_game_${item}`, words(host, `calls_game_${item}`)),
        text(`txt_wild_${item}`, words(host, `calls_wild_${item}`)),
      ]),
      sound('bg_sound'),
      play('start_popup', 'show'),
      click('btn_close'),
      play('start_popup', 'hide'),
      play('game', 'show'),
      set('vo_make_a_choice', 'play'),
      touchable('item_[0..1]'),
    ],
    buildRestoreAnimation: () => undefined,
    buildClickAnimation: (_input, { touchable }) => touchable('item_[0..1]', false),
    buildClickResponseAnimation({ chosen }, actions, { amounts }) {
      const { play, set, stop } = actions;
      return [
        set('background', chosen === 0 ? 'day' : 'night'),
        play(`item_${1 - chosen}`, 'left'),
        play(`item_${chosen}`, 'win'),
        stop('bg_sound'),
        wait(500),
        giveFreeSpins(game, { freeSpins: amounts[chosen] ?? 0, freeSpinMode: chosen + 1 }, actions),
      ];
    },
  }),
});
