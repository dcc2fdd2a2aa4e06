import { areaOf, keyOf } from '../../machine/answer.ts';
import { columnsIn } from '../../machine/kit/detectors.ts';
import { idles, inOrder, interrupting, type Move, stopsIdling } from '../../machine/kit/idling.ts';
import { feature } from '../../machine/machine.ts';
import { add, move, play, playSound, remove, replaceIcon, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { Random } from '../../runtime/random.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';
import { fadedCoin, freeCoin, middleReelIndex, rewoundIcons, type SpinModel, spinModel } from './snowdrift.ts';

export const [characterHolder, wildHolder, rewindScene] = ['character', 'wildHolder', 'slot/rewind/scene.object'] as const;
const delayBeforeFreeSpinsMs = 350;
const winChance = 0.6;
const characterIdleFlow: readonly Move[] = [
  { state: 'idle_look', ms: 2600 },
  { state: 'idle_shiver', ms: 1500 },
  { state: 'idle_juggle', ms: 2800 },
];
const wildIdleFlow: readonly Move[] = [
  { state: 'idle_glint', ms: 1400 },
  { state: 'idle_hop', ms: 1700 },
];
const random = new Random(); // only for looks

const byCharacter = (state: Step<Slot>) => interrupting(characterHolder, state, inOrder(characterIdleFlow));

/** The yeti in the wild sets about the ice. Then it has nothing to do, as before. */
const smashIcons = (model: SpinModel): Step<Slot> =>
  model.hasSmash && [
    stopsIdling(wildHolder),
    model.hasJackpot && playSound('wild_jackpot'),
    move(wildHolder, keyOf(model.wilds[0]!)),
    playSound('wild_unlock'),
    play(wildHolder, model.isFreeSpin ? 'fsSmash' : 'smash'),
    model.coins.map((cell) => replaceIcon(cell, freeCoin)),
    showWildIdle(model),
  ];

const showWildIdle = ({ isFreeSpin, hasWild, wilds }: SpinModel): Step<Slot> => [
  stopsIdling(wildHolder),
  (isFreeSpin || hasWild) && [
    move(wildHolder, keyOf(wilds[0] ?? { reel: middleReelIndex, line: 1 })),
    isFreeSpin ? set(wildHolder, 'fsIdle') : idles(wildHolder, inOrder(wildIdleFlow), 0),
  ],
];

const snowballThrow: Step<Slot> = [
  wait(delayBeforeFreeSpinsMs),
  byCharacter([playSound('character_snowball'), play(characterHolder, 'snowball')]),
];

const win = ({ hasWin }: SpinModel): Step<Slot> =>
  hasWin && random.nextDouble() <= winChance && byCharacter(play(characterHolder, random.nextDouble() >= 0.5 ? 'win_super' : 'win_yes'));

/** The middle reel gets a second turn. */
const rewindWild: Step<Slot> = ({ spin }) => {
  const icons = rewoundIcons(spin);
  const reel = columnsIn(spin).find(([cell]) => cell!.reel === middleReelIndex)!;
  return [
    spinModel(spin).hasRewindWild && playSound('character_rewind'),
    add(rewindScene, { as: 'rewind', on: areaOf(reel), holder: 'animIcon_holder_0' }),
    par(byCharacter(play(characterHolder, 'rewind_wild')), [
      play('rewind', 'cover'),
      icons.map(({ position, toIcon }) => replaceIcon(position, toIcon)),
      play('rewind', 'open'),
    ]),
    remove('rewind'),
  ];
};

/** Snow, and somebody who throws it. List it before the coins, which pay once they are free. */
export const snowFight = feature({
  model: spinModel,
  play: {
    init: (model) => [idles(characterHolder, inOrder(characterIdleFlow)), showWildIdle(model)],
    beforeReelsStart: () => [stopsIdling(wildHolder), set(wildHolder, 'default')],
    afterReelsStop: (model) => model.hasRewind && rewindWild,
    beforeWinLines: (model) => [
      smashIcons(model),
      !model.hasSmash && model.coins.map((cell) => replaceIcon(cell, fadedCoin)),
      !model.hasSmash && showWildIdle(model),
    ],
    duringWinLines: win,
    freeSpinsBegin: (_, { spin }) => spin.freeSpins.first && snowballThrow,
    idle: () => idles(characterHolder, inOrder(characterIdleFlow)),
  },
  brings: {
    sounds: {
      character_snowball: '600/throw',
      character_rewind: 'speed-up-loop',
      wild_jackpot: 'win-3',
      wild_unlock: '600/crack',
    },
  },
});
