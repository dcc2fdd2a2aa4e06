import { isRewardRoute, own, type Spin } from '../../machine/answer.ts';
import { Machines } from '../../machine/api.ts';
import { sendEvent } from '../../machine/kit/bus.ts';
import { playRandomSound } from '../../machine/kit/sounds.ts';
import { feature } from '../../machine/machine.ts';
import { play, playSound, set, setValue, stopSound, tap, setText, withPopup } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { Category, logger } from '../../runtime/log.ts';
import { range } from '../../runtime/numbers.ts';
import { anything, byKey, int, list, num } from '../../runtime/record.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';
import { modes, mysteryMode } from './modes.ts';

export const selection = 'selection';
export const selectionScene = 'slot/bonus/selection.object';
const node = (id: string) => `${selectionScene}.${id}`;

const offer = own('startMiniGame', {
  items: list({ itemId: int, freeSpinsCount: int, multipliers: { first: num, second: num, third: num } }),
});
const available = own('availableMultipliers', { multipliers: list(num) });

const log = logger('FreeSpinSelection', Category.MACHINE);
const note =
  (line: string): Step<Slot> =>
  () =>
    log.info(line);

/** The closed egg rolls through all that the others offer, twice or three times over, and stops on the first row. */
export const [countRows, multiplierRows] = [2, 3] as const;

const triple = ({ first, second, third }: { first: number; second: number; third: number }) => [first, second, third];

/** Every game of this machine is this one, whatever the server calls it. Gifts are collected by themselves. */
const leadsToSelection = ({ next, route }: Spin): boolean => next === 'bonus' && !isRewardRoute(route.next);

/** An egg with no free spins in it tells nothing: that is the one with the secret. */
const prepareScreen: Step<Slot> = ({ spin }) =>
  offer(spin)
    .items.filter(({ freeSpinsCount }) => freeSpinsCount > 0)
    .map(({ itemId, freeSpinsCount, multipliers }) => [
      setText(node(`txt_free_spin_${itemId}`), freeSpinsCount),
      triple(multipliers).map((multiplier, i) => setText(node(`item_${itemId}_multiplier_txt_${i}`), `x${multiplier}`)),
      // The strip of the closed egg.
      range(countRows).map((turn) => setText(node(`text_fs_${itemId + mysteryMode * turn}`), freeSpinsCount)),
      range(multiplierRows).map((turn) =>
        triple(multipliers).map((multiplier, i) => setText(node(`text_${3 * (itemId + mysteryMode * turn) + i}`), `x${multiplier}`)),
      ),
    ]);

/** It stops on what the server has put into it. */
const setMysteryValues: Step<Slot> = ({ spin }) => [
  setText(node('text_fs_0'), spin.freeSpins.total),
  available(spin).multipliers.map((multiplier, i) => setText(node(`text_${i}`), `x${multiplier}`)),
];

/** The sounds of the roll, beside the egg's own animation. */
const mysterySounds: Step<Slot> = par(
  [
    wait(1000),
    par(
      [playSound('mystery_anticipator_sound'), wait(1800), stopSound('mystery_anticipator_sound')],
      [wait(1300), playSound('upper_number_reveals_sound')],
    ),
    playSound('lower_number_reveals_sound'),
  ],
  [wait(4400), playSound('mystery_transition_to_fs_sound')],
);

/** The server says which kind it has become. */
const showSelected: Step<Slot> = ({ spin }) => {
  const { mode } = spin.freeSpins;
  return [
    mode === mysteryMode
      ? playSound('mystery_selection_sound')
      : [playRandomSound('random_vo_pick_{0}', 2), playSound('transition_to_fs_sound')],
    modes.map((each) => each !== mode && set(node(`item_${each}`), 'dimed_item')),
    setValue(node(`item_${mode}`), { order: 1 }),
    mode === mysteryMode && setMysteryValues,
    par(mode === mysteryMode && mysterySounds, play(node(`item_${mode}`), 'win_item')),
    stopSound('bg_sound'),
  ];
};

/** The first request leads to the eggs, unless they have been offered already. The second one takes the one that the player has tapped. */
const choose: Step<Slot> = (m) => {
  let picked = 0;
  return [
    note('started launch of selection screen'),
    offer(m.spin).items.length === 0 && m.ask(),
    note('start bonus game - MaasNextRoute published'),
    withPopup(selectionScene, [
      prepareScreen,
      note('prepare screen action is done'),
      playSound('intro_sound'),
      par(...modes.map((mode) => set(node(`item_${mode}`), 'show_item'))),
      play(node('popup'), 'show'),
      note('selection screen shown'),
      playSound('bg_sound'),
      playRandomSound('intro_random_vo_sound_{0}', 2),
      tap(
        modes.map((mode) => node(`item_${mode}`)),
        (item) => (picked = item),
      ),
      [0, 1].map((voice) => stopSound(`intro_random_vo_sound_${voice}`)),
      note('item selected'),
      () => m.ask({ choice: picked }),
      // Servers that offer the eggs in every answer have waited for the first request until now.
      ({ spin }) => leadsToSelection(spin) && m.ask({ choice: picked }),
      note('select item request - MaasNextRoute published'),
      showSelected,
    ]),
    ({ spin }) => sendEvent(Machines.rewardFreeSpin, { count: String(spin.freeSpins.total), totalBetValue: 0, modeId: String(picked) }),
  ];
};

const stored = own('delayedWinsState', { miniGameCount: int });
const storedGames = (spin: Spin): number => stored(spin).miniGameCount;
const told = own('combinations', { payload: byKey(anything) });
/** Some servers don't say where its scatters lie. */
const storesGame = (spin: Spin) => told(spin).payload['DelayedMiniGameTrigger'] !== undefined;

/** So many further choices wait until the free spins are over. The server doesn't count the one to which its answer leads. */
const showStored = (spin: Spin) => {
  const count = storedGames(spin) + Number(leadsToSelection(spin));
  return [setText('retrigger_txt', count || ''), set('retrigger_animation', storesGame(spin) || storedGames(spin) > 0 ? 'anim' : 'empty')];
};

export const retriggerScene = 'slot/popups/freespins/retrigger/scene.object';

export const freeSpinSelection = feature({
  play: {
    init: showStored,
    afterWinLines: (spin) =>
      storesGame(spin) &&
      spin.freeSpins.total > 0 && [withPopup(retriggerScene, play(`${retriggerScene}.popup`, 'show')), showStored(spin)],
    bonus: (spin) => leadsToSelection(spin) && [choose, ({ spin: now }) => showStored(now)],
  },
  brings: {
    miniGame: selection,
    sounds: {
      intro_sound: 'popup-open',
      bg_sound: '537/music-respins',
      intro_random_vo_sound_0: 'line-1',
      intro_random_vo_sound_1: 'line-2',
      random_vo_pick_0: 'line-3',
      random_vo_pick_1: 'line-4',
      mystery_selection_sound: 'win-2',
      mystery_transition_to_fs_sound: 'big-win',
      mystery_anticipator_sound: 'speed-up-loop',
      upper_number_reveals_sound: 'scatter-2',
      lower_number_reveals_sound: 'scatter-3',
      transition_to_fs_sound: 'win-3',
    },
  },
});
