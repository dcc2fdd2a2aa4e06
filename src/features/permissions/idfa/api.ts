/** Whether advertisers may follow the player, on phones whose system asks them. */

import { IDevice } from '../../../net/device.ts';
import { request, topic } from '../../../runtime/bus.ts';
import { perSession } from '../../../runtime/host.ts';
import { flag } from '../../../runtime/record.ts';
import { savedOnDevice } from '../../../runtime/settings.ts';

export type IdfaStatus = 'NONE' | 'NOT_DETERMINED' | 'RESTRICTED' | 'DENIED' | 'AUTHORIZED';

export const Idfa = topic('GB.Idfa', {
  /** Tells a player who has refused how to allow it, and answers how it stands then. */
  askForTracking: request<void, IdfaStatus>('ShowIdfaPopup', 'NONE'),
});

export const IdfaSettings = savedOnDevice({ LoginedViaLimitedFlow: flag });

/** What has come of the system's question before the game started. */
export const idfaSystemPopupValue = (bits = globalThis.app_vars?.idfa_system_popup_value ?? 0) => ({
  isNone: bits === 0,
  isShown: (bits & 1) > 0,
  isAccepted: (bits & 2) > 0,
  isDeclined: (bits & 4) > 0,
  isRestricted: (bits & 8) > 0,
});

export interface IIdfaService {
  showIdfaRequestDialog(): Promise<IdfaStatus>;
  getIdfaDialogAvailable(): Promise<boolean>;
  getIdfaRequestEnabled(): Promise<boolean>;
  getStatus(): Promise<IdfaStatus>;
}

const nullIdfaService: IIdfaService = {
  showIdfaRequestDialog: async () => 'NONE',
  getIdfaDialogAvailable: async () => false,
  getIdfaRequestEnabled: async () => false,
  getStatus: async () => 'NONE',
};

/** By the system's numbers. */
const statuses = ['NOT_DETERMINED', 'RESTRICTED', 'DENIED', 'AUTHORIZED'] as const;

const systemIdfaService: IIdfaService = {
  async showIdfaRequestDialog() {
    await globalThis.plugins?.tracking?.ask();
    return this.getStatus();
  },
  getIdfaDialogAvailable: async () => (await globalThis.plugins?.tracking?.hasQuestion()) ?? false,
  getIdfaRequestEnabled: async () => (await window.getIdfaRequestEnabled?.()) ?? false,
  getStatus: async () => statuses[(await window.getIdfaInfo?.()) ?? NaN] ?? 'NONE',
};

export const IIdfaService = perSession((session) => (session.get(IDevice).platform === 'ios' ? systemIdfaService : nullIdfaService));
