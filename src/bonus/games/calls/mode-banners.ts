import { Random } from '../../../runtime/random.ts';
import { par, wait } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import { RunningGame } from '../../events.ts';
import { miniGame } from '../../machine-kit/bonus-game.ts';
import { freeSpinsPopup } from '../../machine-kit/end-popup.ts';
import { itemWaiter } from '../../machine-kit/waiters.ts';
import { buildStartDto, modeByCombination } from './mode-models.ts';

const items = [0, 1, 2, 3, 4];
const mystery = 4;
const times = (multiplier: number) => `×${multiplier}`;

/** Five banners: many free spins, or few that count more, and one that nobody knows. */
export default miniGame({
  scenes: ['BonusBanners/scene@.object'],
  needs: ['item_[0..4]', 'fs_count_[0..4]', 'multiplier_count_[0..4]', 'multi_counter_[0..8]', 'FS_counter_[0..8]'],
  plays(game) {
    const random = new Random();
    return {
      waitForUserInput: itemWaiter({ items: 'item_[0..4]' }),
      buildStartDto: (preview) => ({
        ...buildStartDto(preview),
        multipliers: preview.combinations.map(({ rewards: [reward] }) => reward?.value ?? 0),
      }),
      buildClickDto: (play) => ({
        ...modeByCombination(game, play),
        multiplier: play.combinations.find(({ complete }) => complete)?.rewards[0]?.value ?? 0,
      }),
      buildStartAnimation: ({ amounts, multipliers }, { text, sound, set, touchable }) => [
        amounts.map((amount, item) => [
          text(`fs_count_${item}`, item === mystery ? '?' : amount),
          text(`multiplier_count_${item}`, item === mystery ? '?' : times(multipliers[item]!)),
        ]),
        Array.from({ length: 9 }, (_, i) => [
          text(`FS_counter_${i}`, i === 0 ? '?' : (random.pick(amounts.slice(0, mystery)) ?? '?')),
          text(`multi_counter_${i}`, i === 0 ? '?' : times(random.pick(multipliers.slice(0, mystery)) ?? 1)),
        ]),
        sound('sound_bg'),
        set('game', 'gameIntro'),
        touchable('item_[0..4]'),
      ],
      buildRestoreAnimation: () => undefined,
      buildClickAnimation: (_, { touchable }) => touchable('item_[0..4]', false),
      buildClickResponseAnimation: ({ chosenItem, reward, multiplier }, actions) => [
        actions.set(`sound_click_${chosenItem}`, 'play'),
        par(...items.map((item) => actions.play(`item_${item}`, item === chosenItem ? 'win' : 'left'))),
        chosenItem === mystery && [
          actions.text('FS_counter_end', reward?.freeSpins ?? 0),
          actions.text('multi_counter_end', times(multiplier)),
          actions.set('mystery', 'show'),
          par(actions.play('mysteryFSCount', 'transition'), actions.play('mysteryMultiplier', 'transition')),
          wait(500),
          actions.set('mystery', 'hide'),
        ],
        (host) =>
          freeSpinsPopup(
            words(host, 'calls_all_wins', reward?.freeSpins ?? 0, multiplier),
            actions,
            reward && actions.event(RunningGame.freeSpinsGiven, reward),
          ),
      ],
    };
  },
});
