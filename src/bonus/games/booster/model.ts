import { flag, int, list, num, type Of } from '../../../runtime/record.ts';

/** The buttons as the service knows them. */
export const PARCEL_BTN = 0;
export const SELECTION_POPUP_PLAY_BTN = 1;
export const SELECTION_POPUP_GEMS_BTN = 2;
export const SELECTION_POPUP_MISS_OUT_YES_BTN = 3;

const BoosterReward = { spinLimit: int, boosterValue: int };
export const BoosterPreview = {
  /** 0 until the parcel is open. */
  roundId: int,
  gameOver: flag,
  boosterItemInfos: list({ itemId: int, boosterReward: BoosterReward, gems: num }),
};
export const BoosterPlay = { roundId: int, gameOver: flag };

/** What the selection tells. `wilds` and the added spins come with the upgrade. */
export interface BoosterOffer {
  readonly initialSpins: number;
  readonly addedSpins: number;
  readonly upgradedSpins: number;
  readonly wilds: number;
  readonly gems: number;
}

const nothing: BoosterOffer = { initialSpins: 0, addedSpins: 0, upgradedSpins: 0, wilds: 0, gems: 0 };

export function offerIn({ roundId, boosterItemInfos }: Of<typeof BoosterPreview>): BoosterOffer {
  const infoOf = (item: number) => boosterItemInfos.find(({ itemId }) => itemId === item);
  const [free, upgrade] = [infoOf(SELECTION_POPUP_PLAY_BTN)?.boosterReward, infoOf(SELECTION_POPUP_GEMS_BTN)];
  if (roundId <= 0) return nothing;
  const initialSpins = free?.spinLimit ?? 0;
  const upgradedSpins = upgrade?.boosterReward.spinLimit ?? initialSpins;
  return {
    initialSpins,
    addedSpins: upgradedSpins - initialSpins,
    upgradedSpins,
    wilds: upgrade?.boosterReward.boosterValue ?? 0,
    gems: upgrade?.gems ?? 0,
  };
}
