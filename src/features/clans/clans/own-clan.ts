import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import type { Host } from '../../../runtime/host.ts';
import { type ClanStatusModel, ownClanOf, UserClanStatusesModel } from './records.ts';
import { getUserClanStatuses } from './service.ts';

/** The player's clan and their role in it, with an empty id where there is none. If the server doesn't tell, the player reads so and there is no answer. */
export async function ownClan(host: Host): Promise<ClanStatusModel | undefined> {
  const statuses = await getUserClanStatuses(host);
  if (statuses !== UserClanStatusesModel.withError) return ownClanOf(statuses);
  await host.show(GenericErrorPopup);
  return undefined;
}
