import type { Host } from '../../../runtime/host.ts';
import type { Step } from '../../../runtime/steps.ts';
import type { Actions } from '../../machine-kit/actions.ts';
import type { Modification } from './cards.ts';
import { type CardWheelPlay, type Sector, written } from './model.ts';

interface SectorChange {
  readonly modification: Modification;
  /** The sector that changes. */
  readonly animationIndex: number;
  readonly initialText: string;
  readonly text: string;
}

/** What a wheel's scene does with one of its sectors. */
interface SectorActions {
  sectorRotation(change: SectorChange): Step<Host>;
  setSectorInitialValues(change: SectorChange): Step<Host>;
  highlightSector(change: SectorChange): Step<Host>;
  setSectorText(change: SectorChange): Step<Host>;
  showSectorText(change: SectorChange): Step<Host>;
}

interface SectorModificationAnimation {
  isApplicable(change: SectorChange): boolean;
  beforeRotation(change: SectorChange, builder: SectorActions, actions: Actions): Step<Host>;
  afterRotation?(change: SectorChange, builder: SectorActions): Step<Host>;
}

/** The beginning of the state in which a card changes its sector. */
const MODIFICATION_CARD_STATE_MAP: Readonly<Record<Modification, string>> = {
  DUPLICATE_BEST: 'best',
  NEW_SLICE: 'slice',
  PLUS_TWO_SPINS: 'spins',
  REMOVE_BAD: 'bad',
};

const grow: SectorModificationAnimation = {
  isApplicable: ({ modification }) => modification !== 'REMOVE_BAD',
  beforeRotation: (change, builder, { set }) => [
    builder.setSectorInitialValues(change),
    set(`sector_${change.animationIndex}`, `${MODIFICATION_CARD_STATE_MAP[change.modification]}_wheel_anim`),
    set(`wheel_txt_${change.animationIndex}`, 'default'),
  ],
  afterRotation: (change, builder) => [builder.setSectorText(change), builder.showSectorText(change)],
};
const remove: SectorModificationAnimation = {
  isApplicable: ({ modification }) => modification === 'REMOVE_BAD',
  beforeRotation: (change, builder, { set }) => [
    builder.setSectorInitialValues(change),
    builder.highlightSector(change),
    set(`wheel_txt_${change.animationIndex}`, 'hide_multiplayer'),
  ],
};

/** Turns the sector to the player, and changes it there. */
function modifySector(change: SectorChange, builder: SectorActions, actions: Actions): Step<Host> {
  const animation = [grow, remove].find((one) => one.isApplicable(change));
  return (
    animation && [
      animation.beforeRotation(change, builder, actions),
      builder.sectorRotation(change),
      animation.afterRotation?.(change, builder),
    ]
  );
}

/** How most wheels do it: the sectors are `sector_0` and so on, from `changingSector`, and `turnTo` brings one to the pointer. */
const sectorsOf = ({ text, set, play }: Actions, turnTo: (sector: number) => Step<Host>): SectorActions => ({
  sectorRotation: ({ animationIndex }) => turnTo(animationIndex),
  setSectorInitialValues: ({ animationIndex, initialText }) => text(`wheel_txt_${animationIndex}`, initialText),
  highlightSector: ({ animationIndex }) => set(`sector_${animationIndex}`, 'highlight'),
  setSectorText: ({ animationIndex, text: words }) => text(`wheel_txt_${animationIndex}`, words),
  showSectorText: ({ animationIndex }) => play(`wheel_txt_${animationIndex}`, 'show'),
});

/** What a card has done to a wheel that the player still sees as it was `before`. */
export const modifyWheel = (
  before: readonly Sector[],
  { openedSectors, modification, sectors }: CardWheelPlay['data'],
  actions: Actions,
  turnTo: (sector: number) => Step<Host>,
): Step<Host> =>
  openedSectors.map(
    (animationIndex) =>
      modification &&
      modifySector(
        {
          modification,
          animationIndex,
          initialText: written(before[animationIndex]!),
          text: written(sectors[animationIndex]!),
        },
        sectorsOf(actions, turnTo),
        actions,
      ),
  );
