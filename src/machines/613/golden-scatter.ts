import { type Cell, cells, type Grid, keyOf, type Spin } from '../../machine/answer.ts';
import { inMode } from '../../machine/kit/detectors.ts';
import { flyCopies } from '../../machine/kit/flying-icons.ts';
import { jackpotsOf, jackpotsWon } from '../../machine/kit/jackpots.ts';
import { persistentState } from '../../machine/kit/persistent-state.ts';
import { feature, fieldsOf } from '../../machine/machine.ts';
import { play, reelStands, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { int, maybe } from '../../runtime/record.ts';
import { par, type Step } from '../../runtime/steps.ts';

export const [scatter, goldenScatter] = [1, 14] as const;
/** So many golden clovers fill the kettle. */
export const cloversNeeded = 6;
/** Of the free spins that it wins. */
export const goldenMode = 1;
/** In those, so many more win each jackpot. */
export const cloversForJackpot: Readonly<Record<string, number>> = { mini: 2, minor: 4, major: 7, grand: 11 };

export const persistentStateKey = 'scatters';
export const level = persistentState(`${persistentStateKey}.Gold`, maybe(int));
const levelIn = (spin: Spin) => level.at(spin) ?? 1;

export const hasProgress = (spin: Spin): boolean => levelIn(spin) !== (level.at(spin.before, spin.baseBet) ?? 1);

/** On each reel the scatter that greets the player, plain or golden: the lowest. */
export function landedScattersByReel(landed: readonly Required<Cell>[], reels: number): (Required<Cell> | undefined)[] {
  const byReel = Array.from({ length: reels }, (): Required<Cell> | undefined => undefined);
  for (const cell of landed) byReel[cell.reel] = cell;
  return byReel;
}

/** For `strips`: the fuller the kettle, the more golden clovers run past. */
export const withGoldenScatters = (strips: Grid, spin: Spin): Grid => {
  const every = Math.max(5, 15 - levelIn(spin));
  return strips.map((strip) => strip.map((icon, i) => (i % every === every - 1 ? goldenScatter : icon)));
};

export const [potPanel, kettle, levelText, cloverScene] = [
  'middle_pot_gold/panelJP',
  'kettle',
  'txt_clovers',
  'slot/kettle/clover.object',
] as const;
/** The start scene of the golden free spins: no scatters have won them. */
export const goldenStart = 'slot/popups/freespins/startGolden.object';
export const wonNode = (tier: string) => `won_${tier}`;
const isGolden = inMode(goldenMode);
const switchToFs = (flag: boolean) => flag && play(potPanel, 'anim_txt');
const switchToBg = set(potPanel, 'jackpots_collected');
const restoreToFs = (flag: boolean) => flag && set(potPanel, 'jackpots');
const write = (now: number) => setText(levelText, `${now - 1} / ${cloversNeeded}`);
const showLevel = (spin: Spin) => write(levelIn(spin));
const showChosen: Step<Slot> = (m) => write(level.chosen(m) ?? 1);

/** Golden clovers count as scatters, and go into the kettle besides. */
export const goldenKettle = feature({
  play: {
    init: () => [switchToBg, showChosen],
    betChosen: () => showChosen,
    duringReelsStop: (spin, { machine }) =>
      par(
        ...landedScattersByReel(cells(spin, scatter, goldenScatter), fieldsOf(machine)[0]!.reels).map(
          (cell) => cell && [reelStands(cell), play(keyOf(cell), 'land'), set(keyOf(cell), 'default')],
        ),
      ),
    afterReelsStop: (spin) =>
      hasProgress(spin) && [
        levelIn(spin) > 1 && flyCopies(cells(spin, goldenScatter).map(keyOf), kettle, { scene: cloverScene, during: 'fly' }),
        showLevel(spin), // before the kettle trembles: the last clover is seen to fill it
        levelIn(spin) > 1 && play(kettle, 'fed'),
      ],
    freeSpinsBegin: (spin) => spin.freeSpins.first && switchToFs(isGolden(spin)),
    freeSpinsRestore: (spin) => restoreToFs(isGolden(spin)),
    afterWinLines: (spin, { machine }) =>
      isGolden(spin) && jackpotsWon(spin, jackpotsOf(machine)).map(({ tier }) => set(wonNode(tier), 'won')),
    freeSpinsEnd: () => [switchToBg, Object.keys(cloversForJackpot).map((tier) => set(wonNode(tier), 'default'))],
  },
  brings: { scatterIcons: [goldenScatter], pictures: { [goldenScatter]: 'golden-clover' } },
});
