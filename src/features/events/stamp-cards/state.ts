import { hasFlag } from '../../../framework/feature.ts';
import { checkTutorial } from '../../../framework/tutorial/progress.ts';
import { dynamicAssets } from '../../../runtime/assets/dynamic-assets.ts';
import { clock } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { int, text } from '../../../runtime/record.ts';
import { config } from '../../../runtime/settings.ts';
import { storageOf } from '../../shared/in-app-messages/api.ts';
import type { StampBoardType } from './api.ts';
import { isInDoubt, mergeCards } from './model.ts';
import { type StampCard, StampCardsServer, type StampCardsState, StampCardsUpdated, type StampMiniGameRewardModel } from './server.ts';

export const stampCardsState = live(StampCardsServer.state, {
  movedByPurchases: true,
  growsWithPlayer: true,
  isNone: ({ cards }) => cards.length === 0,
  freshUntil: ({ cards }) => Math.min(...cards.map(({ expiration }) => expiration)),
  merge: mergeCards,
  follow: (now, session) =>
    session.on(StampCardsUpdated, async (state) => {
      if (now.isKnown && isInDoubt(now.value, state)) await now.refresh();
      else now.set(state);
    }),
});

/** Which boards run, as far as the client has been told. */
export const stampIndications = perSession((session) => ({
  isIndicationEnabled: () => hasFlag(session, 'stampCardMiniGame'),
  updateBoardExpirations: async (): Promise<void> => void (await session.ask(stampCardsState)),
  isBoardActive(board: StampBoardType): boolean {
    const state = session.get(stampCardsState);
    return state.isKnown && state.value.cards.some(({ boardType, expiration }) => boardType === board && expiration > clock.now());
  },
}));

/** Games that have been stopped. A late message may still name them. */
const handledGames = perSession(() => new Set<string>());
export const markGameAsHandled = (host: Host, minigameId: string): void => void host.get(handledGames).add(minigameId);
export const waitingGame = (
  host: Host,
  { miniGames }: Pick<StampCardsState, 'miniGames'>,
  board?: StampBoardType,
): StampMiniGameRewardModel | undefined =>
  miniGames.find(({ minigameId, boardType }) => !host.get(handledGames).has(minigameId) && (!board || boardType === board));

const promos = { COINS: 'stampPromoIndication', GEMS: 'stampGemsPromoIndication' } as const;
const promosOf = (host: Host, board: StampBoardType) => storageOf(host, promos[board]).getMessages();
export const hasStampPromo = (host: Host, board: StampBoardType): boolean => promosOf(host, board).length > 0;
export const promoUrlOf = (host: Host, board: StampBoardType): string => promosOf(host, board)[0]?.url ?? '';

const VideoConfig = config({
  'stage_data:stamp_cards_videos_path': text,
  'other:stamp_cards_facelift_video_file_name': text,
  'other:stamp_cards_video_file_name': text,
  'other:stamp_cards_video_cache_id': int,
});
/** Nothing where the operators keep no videos. */
export function videoTutorialUrl(host: Host): string | undefined {
  const settings = host.get(VideoConfig);
  const folder = settings['stage_data:stamp_cards_videos_path'];
  const file = settings['other:stamp_cards_facelift_video_file_name'] || settings['other:stamp_cards_video_file_name'] || 'stampCards.bik';
  return folder && `${folder}${file}?cache=${settings['other:stamp_cards_video_cache_id']}`;
}

export const freeStampsTutorial = 'STAMP_CARDS_FREE_STAMPS';
/** Whoever has a stamp already needs nobody to explain them. */
export const wantsFreeStamps = async (host: Host, { currentStampsQuantity }: Pick<StampCard, 'currentStampsQuantity'>): Promise<boolean> =>
  currentStampsQuantity <= 0 && checkTutorial(host, freeStampsTutorial, 'Remote');

const assetPrefix = 'stamp_cards_';
/** The id of something that the operators have made for the season, if they have. */
export async function stampDynamicAsset(host: Host, name: string): Promise<string | undefined> {
  const id = `${assetPrefix}${name}`;
  return (await host.wait(host.get(dynamicAssets).checkIfExist([id]))) ? id : undefined;
}
