import { event, topic } from '../../../runtime/bus.ts';

/** What the screens of the feature tell each other. */
export const PlayTogetherEvents = topic('GB.PlayTogether:Events', {
  /** The player wants tokens from spins, and so to be at a machine. */
  closeFeature: event('CloseFeature'),
  showOffer: event<{ readonly trigger: string; readonly showImmediately: boolean }>('ShowOffer'),
  offerPurchased: event('OfferPurchased'),
  /** With the match that is over, or nothing when the player leaves by themselves. */
  closeMiniGame: event<string>('CloseMiniGame'),
  /** Somebody would like to play; the text says who. */
  matchingInvitation: event<string>('ShowWidgetTooltip'),
});
