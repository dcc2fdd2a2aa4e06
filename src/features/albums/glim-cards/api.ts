import type { SceneNode } from '../../../engine/nodes/node.ts';
import { event, request, topic } from '../../../runtime/bus.ts';
import type { Sku } from '../../../store/rewards/api.ts';

export interface AlbumSummary {
  /** Another one with every season. */
  readonly albumId: string;
  /** The album's own picture for the lower bar. */
  readonly icon?: string;
  readonly unopenedPacks: number;
  /** Packs are opened inside the album, not on the way there. */
  readonly isUnpackCardPackFeatureEnabled: boolean;
}

/** A card that the player has more than once. */
export interface GiftCard {
  readonly albumId: string;
  readonly id: string;
  readonly duplicatesCount: number;
}

/** The card albums. */
export const GlimCards = topic('GB.GlimCards', {
  open: request<{ source: string; postAction?: 'OPEN_GALLERY' | 'CHOOSE_PACKAGE' }>('OpenGlimCardsScreen'),
  summary: request<void, AlbumSummary | undefined>('GetAlbumSummary'),
  updated: event<AlbumSummary>('AlbumUpdated'),
  getWildCardsCount: request<void, number>('GetWildCardsCount', 0),
  wildCardsCountChanged: event<number>('WildCardsCountChanged'),
  openWildCards: request('OpenWildCards'),
  /** The player has won the choice of a pack. The lobby opens the album for it once its screen is free. */
  choosePackage: event('GLIM_CARDS_CHOOSE_PACKAGE_NOTIFICATION'),
  /** What is in card packs that the player has not opened yet. */
  getPackageRewards: request<{ packageIds: readonly string[] }, readonly Sku[]>('GetPackageRewards', []),
  /** Spare cards that friends may get. */
  cardsToGive: request<void, readonly GiftCard[]>('GetGlimCardsToGive', []),
  giveCards: request<{ friendId: string; cards: readonly GiftCard[] }, boolean>('GiveGlimCards', false),
  /** Builds a card in a node of another feature, and answers with its root. */
  drawCard: request<{ into: SceneNode; card: GiftCard }, SceneNode | undefined>('DrawGlimCard'),
  /** The player has tapped the icon in the lobby; the album's loading is timed from here. */
  lobbyOpenStarted: event('LobbyAlbumOpenStarted'),
});
