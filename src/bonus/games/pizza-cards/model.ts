import { flag, list, num, type Of, reader } from '../../../runtime/record.ts';
import type { BonusGameStartData, Play, Preview } from '../../api.ts';
import { cardWheelPlay, cardWheelPreview, sectorKind } from '../wizard-wheel/model.ts';
import { DELUXE_TYPE, ticketTypes, WITH_INFO_DELUXE_TYPE } from './types.ts';

const kindOfGame = ({ type }: BonusGameStartData) => ({
  canBuyDeluxe: type === WITH_INFO_DELUXE_TYPE,
  isDeluxe: type === DELUXE_TYPE,
});

export const cardPickPreviewModel = (preview: Of<typeof Preview>, startData: BonusGameStartData) => ({
  ...cardWheelPreview(preview),
  ...kindOfGame(startData),
  bonusType: startData.type,
});
export type CardPickPreviewModel = ReturnType<typeof cardPickPreviewModel>;

const readDeluxe = reader({ deluxe: list({ kind: sectorKind, value: num, isOpened: flag }) });

export function cardPickPlayModel(play: Of<typeof Play>, bonusGameData: BonusGameStartData, bonusBet: number) {
  const model = cardWheelPlay(play, bonusBet);
  return {
    ...model,
    winData: { bonusGameData, winAmount: model.totalWin },
    isTicketGame: ticketTypes.includes(bonusGameData.type),
    ...kindOfGame(bonusGameData),
    /** The pizza of the game that can be bought. */
    deluxe: readDeluxe(play.info).deluxe,
  };
}
export type CardPickPlayModel = ReturnType<typeof cardPickPlayModel>;
