import { type Host, perSession } from '../../runtime/host.ts';
import { mapped, Observable } from '../../runtime/observable.ts';
import { logEvent } from '../../runtime/server.ts';
import type { WidgetType } from '../../runtime/server/kinds.ts';

/** The tabs, as a new player sees them from above. */
export const panelIds = ['features', 'missions', 'offers', 'gifts', 'clan', 'slots'] as const;
export type PanelId = (typeof panelIds)[number];

export interface PanelState {
  /** Without one the panel is closed. */
  readonly activePanelId?: PanelId | undefined;
  /** The widget that is open in full. */
  readonly activeFeatureId?: WidgetType | undefined;
  readonly canvasState?: 'vertical' | 'expanded' | undefined;
}

const atFirst: PanelState = { activePanelId: 'features' };
/** It lasts from one machine to the next. */
export const sidePanelState = perSession(() => new Observable(atFirst));
/** Closes the panel for a player who has not chosen anything in it yet. */
export function closeUntilWanted(host: Host): void {
  if (host.get(sidePanelState).value === atFirst) changeState(host, { activePanelId: undefined });
}
export const changeState = (host: Host, change: PanelState): void => {
  const state = host.get(sidePanelState);
  state.value = { ...state.value, ...change };
};
export const isTabActive = (host: Host, panel: PanelId): boolean => host.get(sidePanelState).value.activePanelId === panel;

/** As analytics read it: "closed", "tab_features", "tab_features_QUEST_V3_vertical". */
export const stateText = ({ activePanelId, activeFeatureId, canvasState }: PanelState): string =>
  activePanelId ? [`tab_${activePanelId}`, activeFeatureId, canvasState].filter(Boolean).join('_') : 'closed';

export const reportState = (host: Host): void =>
  mapped(host.get(sidePanelState), stateText).watch(host, (state) =>
    logEvent(host, 'MSP_STATE_CHANGED', { state }, { group: 'CLIENT_BA', subGroup: 'MACHINE_SIDE_PANEL' }),
  );
