import { event, topic } from '../../../runtime/bus.ts';

/** Free spins as the player has put them together. */
export interface FeatureSelected {
  /** The kind of free spins; -1 for none yet. */
  readonly mode: number;
  readonly multiplierOption: string;
  readonly freeSpins: number;
}

export const FeatureChoice = topic('FEATURE_INFO', {
  selectionChanged: event<FeatureSelected>('SELECTION_CHANGED'),
  /** The mascot is to choose. */
  chooseClicked: event('CHOOSE_BUTTON_CLICKED'),
  /** The player leaves, and is to find this again. */
  saveSelected: event<FeatureSelected>('SAVE_CURRENT_SELECTED_FREE_SPINS'),
});
export const NewLabels = topic('FEATURE_MODES_NEW_LABEL', { remove: event<number>('REMOVE_NEW_LABEL') });
