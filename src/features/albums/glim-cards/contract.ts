import type { SceneNode } from '../../../engine/nodes/node.ts';
import { outlet } from '../../../framework/screen/outlets.ts';
import { event, request, topic } from '../../../runtime/bus.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import type { Card } from './album.ts';
import type { TitleTransform } from './title-page.ts';

/** At the foot of the open album, 250 by 64 and on an upright screen 60 by 72: for what the player can add to it. */
export const AlbumPluginsOutlet = outlet('albumPlugins');

/** Covers the cover of the open album: for what belongs to all of its cards. */
export const AlbumCoverOutlet = outlet<{ readonly albumId: number; readonly iteration: number }>('albumCover');

/** Below the packs that can be opened, 66 high: for what they set going. */
export const PackShelfOutlet = outlet('packShelf');

export interface AlbumSummary {
  /** Another one with every season. */
  readonly albumId: number;
  /** The album's own picture for the lower bar. */
  readonly icon?: string;
  readonly unopenedPacks: number;
  /** Packs are opened inside the album, not on the way there. */
  readonly isUnpackCardPackFeatureEnabled: boolean;
}

/** A card that the player has more than once. */
export interface GiftCard {
  readonly albumId: number;
  readonly id: number;
  readonly duplicatesCount: number;
}

export interface OpenAlbum {
  /** Where from: analytics hear of it. With `EVOLUTION_ALBUM_INTRO` the album opens at its cover. */
  readonly source: string;
  /**
   * `OPEN_GALLERY`: all albums. Above them, `OPEN_CRAFTING_PREVIEW_POPUP`: what spare cards are good for, and `OPEN_ARCHIVE`:
   * those that are over, or the one that is named. `OPEN_BRANDED_SET`: the album at its first set with a brand.
   */
  readonly postAction?: 'OPEN_GALLERY' | 'OPEN_CRAFTING_PREVIEW_POPUP' | 'OPEN_ARCHIVE' | 'OPEN_BRANDED_SET' | 'CHOOSE_PACKAGE';
  /** Unless said, the album that the player collects, in their round. */
  readonly albumId?: number;
  readonly iteration?: number;
  /** The album opens at this set. */
  readonly setId?: number;
  /** Where its name stood on the cover that was tapped: it comes along from there. */
  readonly title?: TitleTransform;
}

/** The card albums. */
export const GlimCards = topic('GB.GlimCards', {
  open: request<OpenAlbum>('OpenGlimCardsScreen'),
  /** Answered by the gallery of all albums: it opens instead of the one album, unless who asks wants that one. */
  openGallery: request<OpenAlbum>('OpenAlbumGallery'),
  galleryOpened: event('GALLERY_OPENED'),
  /** A feature takes the gallery's room for a while, and gives it back. */
  showDefaultContent: event('SHOW_DEFAULT_CONTENT'),
  hideDefaultContent: event('HIDE_DEFAULT_CONTENT'),
  summary: request<void, AlbumSummary | undefined>('GetAlbumSummary'),
  updated: event<AlbumSummary>('AlbumUpdated'),
  /** For what covers the open album for a while and has a close button of its own. */
  closeButtonChanged: event<{ hideCloseButton: boolean }>('AlbumCloseButtonVisibility'),
  /** The album that new cards go into is another one, or begins anew. */
  currentAlbumChanged: event<{ albumId: number; iteration: number; collectionId: number }>('CurrentAlbumInfo'),
  /** A milestone of an album is done, and the player has its prize. `isEvolution`: its second one. */
  albumCompleted: event<{ albumId: number; iteration: number; isEvolution: boolean }>('AlbumCompleted'),
  /** The albums run, and can be asked. */
  initialized: event('GLIM_CARDS_NOTIFY_INITIALIZED'),
  /** The player has other cards than before. */
  cardsChanged: event<{ albumIds: readonly number[] }>('CardState'),
  getAlbumsByCollection: request<number, readonly number[]>('GetAlbumsByCollection', []),
  getCollectionByAlbum: request<number, number>('GetCollectionByAlbum', -1),
  /** What is missing in the album that the player collects. */
  getAbsentCards: request<void, readonly Card[]>('GetAbsentCards', []),

  /** Packs and wild cards to open. Answers how many are left. */
  openPacks: request<{ triggerSource: string; withOverlay?: boolean }, { remainingPackCount: number; remainingWildCardCount: number }>(
    'OpenPackSelectScreen',
    {
      remainingPackCount: 0,
      remainingWildCardCount: 0,
    },
  ),
  /** Shows cards that have come and wait for a quiet moment. */
  showReceived: request('ShowCardsReceived'),
  /** Shows shiny sets that have joined the album since the player looked last. */
  playShinySets: request('PlayUnlockShinySets'),
  /** Free games of the album's own machine have come with cards. */
  spinsReceived: event<{ spins: number }>('AceSpinsReceived'),
  /** Answered by the album's own machine. */
  openAceGame: request<{ albumId?: number }>('OpenAceGame'),
  /** Answered by the clan's wall: the cards that the player waits for and from when on they may ask for another, and asking for one. */
  getAsks: request<void, { readonly cardIds: readonly number[]; readonly nextAskAt: number }>('GetCardAsks', {
    cardIds: [],
    nextAskAt: Infinity,
  }),
  askForCard: request<{ albumId: number; cardId: number }>('AskForCard'),
  /** What is in card packs that the player has not opened yet. */
  getPackagesInfo: request<{ packageIds: readonly string[] }, readonly { readonly id: string; readonly rewards: readonly Sku[] }[]>(
    'GetPackagesInfo',
    [],
  ),
  getWildCardsCount: request<void, number>('GetWildCardsCount', 0),
  wildCardsCountChanged: event<number>('WildCardsCountChanged'),
  /** The one with this id, or else the one that expires first. */
  openWildCards: request<{ readonly id?: string }>('OpenWildCards'),
  /** The player has won the choice of a pack. The lobby opens the album for it once its screen is free. */
  choosePackage: event('GLIM_CARDS_CHOOSE_PACKAGE_NOTIFICATION'),

  /** Albums that are over: whether there are any, whether all that their screen needs has come, and the screen itself, with one of them open. */
  hasArchivedAlbums: request<void, boolean>('HasArchivedAlbums', false),
  preloadArchivedAlbums: request<void, boolean>('PreloadArchivedAlbums', false),
  showAlbumsArchive: request<{ readonly albumId?: number }>('ShowAlbumsArchive'),

  /** How the albums are played. */
  showRules: request<{ collectionId?: number; startGroup?: number }>('ShowGlimCardsRules'),
  showTutorial: request('ShowGlimCardsTutorial'),

  /** One card, large. */
  showCardInfo: request<{ albumId: number; cardId: number }>('ShowCardInfo'),
  getCraftingInfo: request<void, { isFeatureAvailable: boolean; isSpinAvailable: boolean; timeToCraft: number }>('GetCraftingInfo', {
    isFeatureAvailable: false,
    isSpinAvailable: false,
    timeToCraft: 0,
  }),
  /** Spare cards that friends may get. */
  cardsToGive: request<void, readonly GiftCard[]>('GetGlimCardsToGive', []),
  /** The player has collected a gift of cards: shows them. */
  unwrapGift: request('UnwrapGlimCardsGift'),
  giveCards: request<{ friendId: string; cards: readonly GiftCard[] }, boolean>('GiveGlimCards', false),
  /** Builds a card in a node of another feature, and answers with its root. With `asOwned` in colours, also where the player lacks it. */
  drawCard: request<{ into: SceneNode; card: Pick<GiftCard, 'albumId' | 'id'>; asOwned?: boolean }, SceneNode | undefined>('DrawGlimCard'),
});

/** How long players wait for their albums after a tap on the icon in the lobby. */
export const albumsFromLobby = { transactionName: 'AlbumsFromLobby' };
