import { cellOf, cells, keyOf, type Spin } from '../../machine/answer.ts';
import { iconIn } from '../../machine/kit/detectors.ts';
import { scene as numberScene } from '../../machine/kit/free-spin-icons.ts';
import { feature } from '../../machine/machine.ts';
import { add, flight, play, playSound, remove, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step, wait, when } from '../../runtime/steps.ts';

export const scatter = 0;
/** The free spins that each of these icons brings. */
export const parasols: Readonly<Record<number, number>> = { 12: 3, 13: 2, 14: 1 };
const icons = Object.keys(parasols).map(Number);
/** A series begins that no scatters have started. Not every server marks these as what has won it. */
const started = (spin: Spin) =>
  spin.was === 'spin' &&
  spin.freeSpins.first &&
  !spin.combinations.some(({ lineId, positions: [first] }) => lineId === 0 && iconIn(spin, cellOf(first!)) === scatter);

export const [frontLight, backLight] = ['slot/anticipators/reel.object', 'slot/anticipators_bg/reel.object'] as const;
export const gameScene = 'slot/freeSpinGame/scene.object';

/** A great parasol opens above the reels, and the numbers of the small ones fly into it one after the other. */
function gather(spin: Spin): Step<Slot> {
  let count = 0;
  const found = cells(spin, ...icons);
  const fly = found.map((cell): Step<Slot> => [
    set(keyOf(cell), 'repeated'),
    flight(numberScene, {
      from: keyOf(cell),
      to: `${gameScene}.txt_count`,
      ms: 1350,
      texts: { txt_count: `+${parasols[iconIn(spin, cell)]}` },
    }),
    () => setText(`${gameScene}.txt_count`, (count += parasols[iconIn(spin, cell)]!)),
    play(gameScene, 'grow'),
  ]);
  return [
    add(gameScene, { holder: 'FeatureTopMostHolder' }),
    playSound('parasol_sound'),
    play(gameScene, 'open'),
    found.length === 0 && setText(`${gameScene}.txt_count`, spin.freeSpins.won),
    par(...fly.map((each, i) => [wait(450 * i), each])),
    play(gameScene, 'close'),
    found.map((cell) => set(keyOf(cell), 'default')),
    remove(gameScene),
  ];
}

/** `fly`: what the icons do when they add to a series that runs. */
export const freeSpinGame = (fly: Step<Slot>) =>
  feature({
    play: { afterWinLines: (spin) => [started(spin) && gather(spin), when(({ spin }) => !started(spin), fly)] },
    brings: { sounds: { parasol_sound: 'win-2' } },
  });
