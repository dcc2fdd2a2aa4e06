import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { logEvent } from '../../../runtime/server.ts';
import { type PlayerProfileModel, PlayerProfileServer } from './server.ts';

const log = logger('PlayerProfile', Category.FEATURE);

/** Levels and clans change all the time, so each visit to the profile asks again. */
export const profileModel = live(PlayerProfileServer.model);

export const updateModel = async (host: Host): Promise<void> => void (await host.wait(host.get(profileModel).refresh()));

/** Nothing when the server does not tell: the profile then stays closed. */
export async function initProfileData(host: Host): Promise<PlayerProfileModel | undefined> {
  logEvent(host, 'PLAYER_PROFILE_LOADING', { stage: 'GetProfileInfo', is_started: true });
  const model = await host.wait(host.get(profileModel).refresh()).catch(() => undefined);
  if (!model || host.ended) log.info(`Model hasn't been loaded ${String(!model)}. Or controller is not alive ${String(!host.ended)}`);
  return model;
}
