/** The mega win party: pods that a raised bet wins, and a pass that its points lead along. */

import { event, request, topic } from '../../../runtime/bus.ts';

export const Party = topic('GB.Mwp', {
  /** `source`: from where the player comes, for the analytics. */
  openArena: request<{ source: string }, boolean>('OpenMwpArena', false),
  /** Offers the pass. `rawSource` is the action of the lobby that asks for it. */
  openPassOffer: request<{ rawSource: string }, boolean>('OpenMwpPassOffer', false),
  /** When the party ends, and whether it runs. Nothing when it can't be told. */
  info: request<void, { expiration: number; isValid: boolean } | undefined>('MwpInfoRequest'),
  /** The button of the machine wants the party's raised bet switched, or the panel opened. */
  iconToggled: event<{ shouldOpenSlider: boolean }>('MwpIconToggledEvent'),
  iconClicked: event<{ openPanel: boolean }>('MwpIconClickedEvent'),
  /** The panel of the machine begins to show new points. */
  progressUpdateStarted: event('MwpProgressUpdateStartedEvent'),
});
