import { event, topic } from '../../../runtime/bus.ts';

/** What the party's own screens tell each other. */
export const PartyEvents = topic('MwpEventAggregator', {
  panelStateChanged: event('MwpPanelStateChangedEvent'),
  /** A little after the panel has opened, by whether a pod's timer runs. */
  panelOpenedWithActivePod: event('MwpPanelOpenedWithActivePodEvent'),
  panelOpenedWithoutActivePod: event('MwpPanelOpenedWithoutActivePodEvent'),
  panelSwitched: event<{ withAnimation: boolean }>('MwpPanelSwitchedEvent'),
  panelShown: event('MwpPanelShownEvent'),
  progressUpdateStarted: event('MWP_MACHINE_PANEL_PROGRESS_UPDATE_STARTED'),
  progressUpdated: event<{ isOpened: boolean }>('MwpProgressUpdatedEvent'),
  abortProgressAnimation: event('MwpAbortProgressAnimationEvent'),
  /** An empty or locked slot of the panel leads to the party's screen. */
  openArena: event('MwpOpenArenaEvent'),
  passTableScrolled: event('MwpPassTableScrolledEvent'),
});
