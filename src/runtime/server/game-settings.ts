import type { Ask } from '../host.ts';
import { anything, type Form, must, type Of, reader, text } from '../record.ts';
import { get, isOutOfReach, server } from '../server.ts';

export const GameSettingsServer = server('stage_data:game_settings_server_path', {
  read: get('settings', { key: must(text) }, { settings: anything }, { timeoutMs: 5000 }),
});

/**
 * What the operators have set for a feature that is nothing without it: `await host.ask(neededSettings('FAST_SPIN', { machines: list(int) }))`.
 * `undefined` when they have set nothing. While they are out of reach it fails, so that the feature's flow begins anew later.
 */
export const neededSettings = <F extends Form>(key: string, form: F): Ask<void, Of<F> | undefined> => ({
  async ask(host) {
    try {
      const { settings } = await GameSettingsServer.read.ask(host, { key });
      return settings === undefined ? undefined : reader(form)(settings, key);
    } catch (error) {
      if (isOutOfReach(error)) throw error;
      host.report(error);
      return undefined;
    }
  },
});

/**
 * The same for a feature that has usual values: `(await host.ask(gameSettings('GLIM_HEROES', { season: int }))) ?? usual`.
 * `undefined` when the operators have set nothing, or cannot be asked. Kept as a `live` value, it is asked for again after that.
 */
export const gameSettings = <F extends Form>(key: string, form: F): Ask<void, Of<F> | undefined> => ({
  async ask(host) {
    try {
      return await neededSettings(key, form).ask(host);
    } catch (error) {
      host.report(error);
      return undefined;
    }
  },
});
