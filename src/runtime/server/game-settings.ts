import type { Ask } from '../host.ts';
import { anything, type Form, must, type Of, reader, text } from '../record.ts';
import { get, server } from '../server.ts';

export const GameSettingsServer = server('stage_data:game_settings_server_path', {
  read: get('settings', { key: must(text) }, { settings: anything }, { timeoutMs: 5000 }),
});

/**
 * What the operators have set for a feature: `await host.ask(gameSettings('GLIM_HEROES', { season: int }))`.
 * `undefined` when they have set nothing, or cannot be asked.
 */
export const gameSettings = <F extends Form>(key: string, form: F): Ask<void, Of<F> | undefined> => ({
  async ask(host) {
    try {
      const { settings } = await GameSettingsServer.read.ask(host, { key });
      return settings === undefined ? undefined : reader(form)(settings, key);
    } catch (error) {
      host.report(error);
      return undefined;
    }
  },
});
