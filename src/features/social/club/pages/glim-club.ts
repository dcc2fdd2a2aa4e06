/** What the club's pages and its part of the upper bar know. The classes of members are in `../club.ts`. */

import { GenericErrorPopup } from '../../../../framework/popups/generic-error.ts';
import { covered } from '../../../../framework/popups/waiting.ts';
import { Catalogue, games } from '../../../../lobby/api.ts';
import type { Host } from '../../../../runtime/host.ts';
import { live, untold, updating } from '../../../../runtime/live.ts';
import { ClubServer, type GlimClubData, type RuleType } from '../server.ts';

const load = { ask: async (host: Host) => (await host.ask(ClubServer.data)).club };
/** Nothing for players without a club. */
export const glimClub = live<GlimClubData | undefined>(load, { movedBySpins: true, movedByPurchases: true });
export const collectMission = updating(glimClub, ClubServer.collectMission, ({ club }) => club ?? untold);
export const markRead = updating(glimClub, ClubServer.read, ({ club }) => club ?? untold);

/** Asks anew while the player waits. What was known stays when there is no answer, and the player hears of it. */
export async function updateGlimClubData(host: Host): Promise<boolean> {
  const answer = await covered(host, (me) => me.attempt(load.ask(me)));
  if (answer) host.get(glimClub).set(answer);
  else await host.show(GenericErrorPopup);
  return answer !== undefined;
}

/** Players outside may not know the machines that the club would open to them. */
export async function updateGlimClubMachines(host: Host, { inClub, machineBenefits }: GlimClubData): Promise<void> {
  const ids = machineBenefits.map(({ machineId }) => machineId);
  if (!inClub && !host.get(games).isAllMachineIdsAvailable(ids)) await host.ask(Catalogue.updateMachines, { type: 'glimclub' });
}

/** A rule that the server doesn't name has the value 0. */
export const getArenaRuleByRuleType = (data: Pick<GlimClubData, 'rules'> | undefined, type: RuleType): GlimClubData['rules'][number] =>
  data?.rules.find((rule) => rule.type === type) ?? { type, value: 0 };
