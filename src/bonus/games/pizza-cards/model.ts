import { flag, list, num, type Of, oneOf, reader } from '../../../runtime/record.ts';
import type { BonusGameStartData, Play, Preview } from '../../api.ts';
import { infoOf } from '../../machine-kit/bonus-game.ts';
import { type Card, type Modification, modifications } from '../wizard-wheel/cards.ts';
import type { Sector } from '../wizard-wheel/model.ts';
import { DELUXE_TYPE, TICKET_TYPE, WITH_INFO_DELUXE_TYPE } from './types.ts';

type Answer = Pick<Of<typeof Play>, 'combinations'>;

const kindOf = oneOf('EMPTY', 'MULTIPLIER', 'SPINS');
const readSector = reader({ kind: kindOf, value: num });
const modificationOf = reader({ feature: oneOf(...modifications) });

const sectorsIn = ({ combinations }: Answer): Sector[] =>
  combinations.map(({ rewards: [reward] }) => readSector({ kind: reward?.type ?? 'EMPTY', value: reward?.value ?? 0 }));
const cardsIn = (items: Of<typeof Play>['selectedItems']): Card[] =>
  items.map(({ itemId: id, info }) => ({
    id,
    selected: info.selected,
    // Of a card that lies on its face the server tells nothing, and nobody sees its front.
    cardValue: info.feature ? modificationOf(info).feature : modifications[0],
  }));

const kindOfGame = ({ type }: BonusGameStartData) => ({
  canBuyDeluxe: type === WITH_INFO_DELUXE_TYPE,
  isDeluxe: type === DELUXE_TYPE,
});

export function cardPickPreviewModel(preview: Of<typeof Preview>, startData: BonusGameStartData) {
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
    ...kindOfGame(startData),
    bonusType: startData.type,
  };
}
export type CardPickPreviewModel = ReturnType<typeof cardPickPreviewModel>;

const readDeluxe = reader({ deluxe: list({ kind: kindOf, value: num, isOpened: flag }) });

/** `openedSectors` are those that a card has changed. After a spin the wheel stands at `stopped`. */
export function cardPickPlayModel(play: Of<typeof Play>, bonusGameData: BonusGameStartData, bonusBet: number) {
  const { picksLeft, gameRound, simpleValues } = infoOf(play);
  const cards = cardsIn(play.selectedItems);
  const complete = play.combinations.flatMap(({ complete: isComplete }, i) => (isComplete ? i : []));
  const isCardRound = gameRound === 0;
  const totalWin = simpleValues.winMultiplier * bonusBet;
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
    totalWin,
    winData: { bonusGameData, winAmount: totalWin },
    isTicketGame: bonusGameData.type === TICKET_TYPE,
    ...kindOfGame(bonusGameData),
    /** The pizza of the game that can be bought. */
    deluxe: readDeluxe(play.info).deluxe,
  };
}
export type CardPickPlayModel = ReturnType<typeof cardPickPlayModel>;
