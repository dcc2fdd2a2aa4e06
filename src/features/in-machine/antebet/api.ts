/** What features share that offer a raised bet. */

import { GenericPopup } from '../../../framework/popups/generic.ts';
import { request, topic } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { byKey, lenient, maybe, num, or } from '../../../runtime/record.ts';
import { logEvent } from '../../../runtime/server.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { saved } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';

export const Antebets = topic('GB.Antebets', {
  /** Answered by the open machine: whether it offers that. `source` is for the analytics. */
  switch: request<{ antebetId: string; enable: boolean; source: string }, boolean>('SwitchAntebet', false),
});

export interface AntebetSettings {
  /** Between two offers. */
  readonly antebetShowCooldownMs: number;
  readonly antebetMaxShowCount: number;
}

const ByFeature = byKey(lenient({ antebetCooldownMinutes: or(num, 720), antebetMaxShowCount: maybe(num) }));

/** Nothing when the server can't tell; the defaults when it has no record for the feature. */
export async function loadAntebetSettings(
  host: Host,
  gameSettingsName: string,
  defaults: AntebetSettings,
): Promise<AntebetSettings | undefined> {
  const all = await host.ask(gameSettings(gameSettingsName, ByFeature));
  const own = all?.[gameSettingsName];
  if (!own) return all && defaults;
  return {
    antebetShowCooldownMs: own.antebetCooldownMinutes * 60_000,
    antebetMaxShowCount: own.antebetMaxShowCount ?? defaults.antebetMaxShowCount,
  };
}

/** How often and when an antebet was offered to this player. */
export function antebetShowState(host: Host, antebetId: string) {
  const [count, last] = [`AntebetShownCount_${antebetId}`, `AntebetLastShownTicks_${antebetId}`];
  const kept = host.get(saved({ [count]: num, [last]: num }));
  return {
    isDue: ({ antebetShowCooldownMs, antebetMaxShowCount }: AntebetSettings) =>
      kept[count]! < antebetMaxShowCount && clock.now() - kept[last]! >= antebetShowCooldownMs,
    markShown: () => void Object.assign(kept, { [count]: kept[count]! + 1, [last]: clock.now() }),
  };
}

export const logAntebetActivationEvent = (host: Host, enabled: boolean, antebetId: string, source: string): void =>
  logEvent(host, 'ANTEBET_ACTIVATION', { antebet_id: antebetId, state: enabled ? 'on' : 'off', source });

/** Asks whether the antebet stays on: only the main button says no. */
export async function showAntebetPopup(host: Host, title: string): Promise<boolean> {
  const message = {
    title,
    lines: [words(host, 'antebet_turnOffLine')],
    picture: 'vevu_antebet/turn-off',
    buttons: [words(host, 'antebet_turnOff')],
  } as const;
  return (await host.show(GenericPopup.with({ assets: 'vevu_antebet' }), message)) !== 'FIRST_BUTTON';
}

/** Lets the player switch an antebet off, and answers whether it stays on. */
export async function deactivateAntebet(host: Host, antebetId: string, title = words(host, 'antebet_title')): Promise<boolean> {
  const enable = await showAntebetPopup(host, title);
  await host.ask(Antebets.switch, { antebetId, enable, source: 'deactivate_popup' });
  return enable;
}
