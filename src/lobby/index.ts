import { feature } from '../framework/feature.ts';
import { boundInterruptions } from '../framework/screen/interrupt.ts';
import { fill } from '../framework/screen/outlets.ts';
import { back } from '../framework/views/view.ts';
import { Machines, MachineTopSlot } from '../machine/api.ts';
import { remoteResources } from '../net/assets.ts';
import { answer } from '../runtime/bus.ts';
import type { Host } from '../runtime/host.ts';
import { flag, int, must, oneOf, reader } from '../runtime/record.ts';
import { wallet } from '../runtime/wallet.ts';
import { Catalogue, games, Lobby } from './api.ts';
import { updateBadges } from './catalogue/badges.ts';
import { type MachineType, machineTypes } from './catalogue/catalogue.ts';
import { roomRequests } from './hall/room-requests.ts';
import { launch, launchRequested, launchWithNavigation } from './launch/launch.ts';
import { turnSideways } from './launch/sideways.ts';
import type { MachineRequestOptions } from './server.ts';
import { iconOverlay } from './tiles/api.ts';
import { gameCrazeOverlay } from './tiles/game-craze.ts';
import { followPromotions } from './top-bar/promotions.ts';
import { topPanel } from './top-bar/top-panel.ts';
import { followVisits } from './visit.ts';

/** The player will want to see the machines that new levels open; a win may bring more than one. */
function fetchUnlocked(host: Host): void {
  const purse = host.get(wallet);
  let known = purse.status;
  host.on(purse.changed, (now) => {
    const { changes, level: before } = known;
    known = now;
    if (changes < 0 || now.level <= before) return;
    const packages = host
      .get(games)
      .all.filter(({ facts, canOpen }) => facts.level > before && facts.level <= now.level && canOpen)
      .flatMap(({ facts }) => facts.packages);
    for (const id of packages) host.get(remoteResources).enqueue(id);
  });
}

type MachinesWanted = { type: MachineType } & MachineRequestOptions;

const updateMachines = (host: Host, { type, ...options }: MachinesWanted) => host.get(games).updateMachines(type, options);
async function ensureMachines(host: Host, { type, withRetry = false, timeoutSeconds = 0 }: MachinesWanted): Promise<boolean> {
  if (host.get(games).getGameModelsByType(type).length === 0) await updateMachines(host, { type, withRetry, timeoutSeconds });
  return true;
}

const EnsureMachinesRequest = reader({ MachineType: must(oneOf(...machineTypes)), WithRetry: flag, TimeoutSeconds: int });

async function ensureMachinesRequested(host: Host, payload: unknown): Promise<void> {
  const { MachineType: type, WithRetry: withRetry, TimeoutSeconds: timeoutSeconds } = EnsureMachinesRequest(payload);
  await ensureMachines(host, { type, withRetry, timeoutSeconds });
}

/** What of the lobby is there in machines, too. */
export default feature({
  always: [
    boundInterruptions,
    answer(Lobby, { launch, launchWithNavigation, launchRequested }),
    (host) => host.on(Lobby.switchGame, (wanted) => launch(host, wanted)),
    answer(Catalogue, {
      updateBadges: async (host) => void (await updateBadges(host)),
      updateMachines,
      ensureMachines,
      ensureMachinesRequested,
    }),
    iconOverlay(gameCrazeOverlay),
    followVisits,
    roomRequests,
    fetchUnlocked,
    followPromotions,
    fill(MachineTopSlot, (host, node) => topPanel(host, node, () => host.publish(Machines.leave, {}))),
  ],
  game: [turnSideways, (host) => host.on(back, () => host.publish(Machines.leave, {}))],
});
