import { int, type Of, oneOf, reader } from '../../../runtime/record.ts';
import type { Play, Preview } from '../../api.ts';
import { infoOf } from '../../machine-kit/bonus-game.ts';
import { type Card, type Modification, modifications } from './cards.ts';

export const sectorKind = oneOf('EMPTY', 'MULTIPLIER', 'SPINS');
export interface Sector {
  readonly kind: Of<typeof sectorKind>;
  readonly value: number;
}

/** As it stands on the wheel. */
export const written = ({ kind, value }: Sector): string => (kind === 'EMPTY' ? '' : kind === 'SPINS' ? `+${value}` : `×${value}`);

const modificationOf = reader({ feature: oneOf(...modifications) });
/** Whatever doesn't bring spins multiplies the bet, as the service's other rewards do. */
const sectorsIn = ({ combinations }: Pick<Of<typeof Play>, 'combinations'>): Sector[] =>
  combinations.map(({ rewards: [{ type, value } = { type: '', value: 0 }] }) => ({
    kind: value <= 0 ? 'EMPTY' : /spins/i.test(type) ? 'SPINS' : 'MULTIPLIER',
    value,
  }));
const cardsIn = (items: Of<typeof Play>['selectedItems']): Card[] =>
  items.map(({ itemId: id, info }) => ({
    id,
    selected: info.selected,
    // Of a card that lies on its face the server tells nothing, and nobody sees its front.
    cardValue: info.feature ? modificationOf(info).feature : modifications[0],
  }));

/** The cards in the order of their places, and the wheel that they have made. */
export function cardWheelPreview(preview: Of<typeof Preview>) {
  const { picksLeft, gameRound, seed: bet, simpleValues } = infoOf(preview);
  const cards = cardsIn(preview.items).toSorted((a, b) => a.id - b.id);
  return {
    data: { cards, sectors: sectorsIn(preview) },
    allItemsActivityStates: cards.map(({ selected }) => !selected),
    picksLeft,
    gameRound,
    bet,
    initialMultiplier: simpleValues.winMultiplier,
    totalWin: simpleValues.winMultiplier * bet,
  };
}

/** `openedSectors` are those that a card has changed. After a spin the wheel stands at `stopped`. */
export function cardWheelPlay(play: Of<typeof Play>, bonusBet: number) {
  const { picksLeft, gameRound, simpleValues } = infoOf(play);
  const cards = cardsIn(play.selectedItems);
  const complete = play.combinations.flatMap(({ complete: isComplete }, i) => (isComplete ? i : []));
  const isCardRound = gameRound === 0;
  return {
    data: {
      cards,
      sectors: sectorsIn(play),
      openedSectors: isCardRound ? complete : [],
      stopped: isCardRound ? -1 : (complete[0] ?? -1),
      modification: cards.find(({ selected }) => selected)?.cardValue as Modification | undefined,
    },
    gameOver: play.gameOver,
    picksLeft,
    gameRound,
    totalMultiplier: simpleValues.winMultiplier,
    bonusBet,
    totalWin: simpleValues.winMultiplier * bonusBet,
  };
}
export type CardWheelPlay = ReturnType<typeof cardWheelPlay>;

/** How often the wheel will turn once the cards are done. */
export const readSpins = reader({ spinsLeft: int });
