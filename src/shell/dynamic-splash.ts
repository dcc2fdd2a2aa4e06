import type { StartStep } from '../framework/start-up.ts';
import { IDevice } from '../net/device.ts';
import { flag, text } from '../runtime/record.ts';
import { gameSettings } from '../runtime/server/game-settings.ts';
import { savedOnDevice } from '../runtime/settings.ts';

/** The scripts before the game read these at the next start, when nobody can be asked yet. */
const LastSession = savedOnDevice({ IsFeatureOnInLastSession: flag, UrlInLastSession: text });

/** Phones open with the picture that the operators have chosen for the season. */
export const rememberSplash: StartStep = {
  critical: false,
  lobbyWaits: false,
  async run(session) {
    if (session.get(IDevice).edition !== 'mobile') return;
    const { backgroundAssetsUrl: url = '' } = (await session.ask(gameSettings('DYNAMIC_SPLASH', { backgroundAssetsUrl: text }))) ?? {};
    Object.assign(session.get(LastSession), { IsFeatureOnInLastSession: url !== '', UrlInLastSession: url });
  },
};
