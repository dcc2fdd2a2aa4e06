/**
 * For features that work with the player's cards, such as crafting: what cards look like, and the albums' data. `../api.ts`
 * is for everybody else; this one brings the albums' code with it.
 */

export { loadTutorial, offerTutorial, resolveTutorialType, showTutorial } from '../album-tutorial.ts';
export { offersOf } from '../album-pages.ts';
export * from '../analytics.ts';
export { askClan, asksFrom, canAskFor, cardTrading } from '../asks.ts';
export { cardInboxes, type OpenAt } from '../card-inboxes.ts';
export { CardSelectionItemModel } from '../card-selection.ts';
export { drawBigCard, drawCard, paperOf, showCardState, showSmallCard, showSpecial, SmallCard, specialParts } from '../card-view.ts';
export { showCompletions } from '../completions.ts';
export * from '../crafting.ts';
export { hand } from '../finish-popups.ts';
export { fusionAlbumTutorial, isNewsInGallery } from '../fusion-tutorials.ts';
export { countRecentCards, showHistory } from '../history.ts';
export { imageUrl, picturesReady, showPicture } from '../images.ts';
export { completionsBy, completionsOf, receivedCards } from '../received-cards.ts';
export { checkMilestone, flagsAt, type MilestoneFlags } from '../milestone-flags.ts';
export { followInbox, loginTriggerMs } from '../received.ts';
export { showRules } from '../rules.ts';
export { CardHistoryServer, Receipt, receiptOf } from '../server.ts';
export { type TitleTransform, titleTransformOf } from '../title-page.ts';
export { albumsWith, archivedAlbums, collectionInfo, markSeen, refreshAlbums } from '../store.ts';
