import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';

const switched = (host: Host, state: 'on' | 'off', source: string) => logEvent(host, 'GLIM_HEROES_ANTEBET', { state, source });

export const logWidgetSwitcherTurnOn = (host: Host): void => switched(host, 'on', 'widget');
export const logWidgetSwitcherTurnOff = (host: Host): void => switched(host, 'off', 'widget');
export const logDisabledOnNewSeason = (host: Host, featureSubType: string): void =>
  logEvent(host, 'GLIM_HEROES_ANTEBET', { state: 'off', source: 'new_season', feature_sub_type: featureSubType });
export const logIntroPopupAccepted = (host: Host): void => logEvent(host, 'GLIM_HEROES_INTRO', { result: 'accepted' });
export const logIntroPopupDeclined = (host: Host): void => logEvent(host, 'GLIM_HEROES_INTRO', { result: 'declined' });
