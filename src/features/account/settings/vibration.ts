/*
 * Lets the player switch vibration off, with the choice saved on the device. The game's vibration
 * device is wrapped once, and the wrapper reads the setting at each call, so a change made by the
 * row takes effect at once.
 */
import { Game } from '../../../engine/game/game.ts';
import type { Host } from '../../../runtime/host.ts';
import { flag } from '../../../runtime/record.ts';
import { savedOnDevice } from '../../../runtime/settings.ts';
import type { SettingsRow } from './row.ts';

const Vibration = savedOnDevice({ VibrationDisabled: flag });
const sampleMs = 40;

/** Whoever asks the game's device to vibrate need not know of the setting. */
export function obeyVibrationSetting(host: Host): void {
  const game = host.get(Game);
  const device = game.vibrationDevice;
  game.vibrationDevice = {
    vibrate(ms) {
      if (!host.get(Vibration).VibrationDisabled) device.vibrate(ms);
    },
  };
  // Puts the unwrapped device back when the host ends.
  host.own(() => void (game.vibrationDevice = device));
}

export function vibrationRow(host: Host): SettingsRow {
  const setting = host.get(Vibration);
  const isOn = !setting.VibrationDisabled;
  // isOn dates from the row's creation, so writing it to the opposite flag toggles once: a row
  // shown as on stores true for disabled. The sample comes after the write, or the wrapper would
  // still swallow it.
  const change = () => {
    setting.VibrationDisabled = isOn;
    if (!isOn) host.get(Game).vibrationDevice.vibrate(sampleMs);
  };
  return { id: 'vibration', layout: 'DefaultCheckbox', icon: 'vibrate', title: 'settings_vibration', isOn, change };
}
