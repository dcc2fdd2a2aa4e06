import { Game } from '../engine/game/game.ts';
import { feature } from '../framework/feature.ts';
import { fill } from '../framework/outlets.ts';
import { back } from '../framework/view.ts';
import { Machine, MachineTopSlot } from '../machine/api.ts';
import { remoteResources } from '../net/assets.ts';
import { answer } from '../runtime/bus.ts';
import type { Host } from '../runtime/host.ts';
import { wallet } from '../runtime/wallet.ts';
import { Catalogue, games, Lobby, menuItem } from './api.ts';
import { updateBadges } from './catalogue/badges.ts';
import type { MachineType } from './catalogue/catalogue.ts';
import { roomRequests } from './hall/room-requests.ts';
import { launch, launchRequested, launchWithNavigation } from './launch/launch.ts';
import { turnSideways } from './launch/sideways.ts';
import type { MachineRequestOptions } from './server.ts';
import { iconOverlay } from './tiles/api.ts';
import { gameCrazeOverlay } from './tiles/game-craze.ts';
import { followVisits } from './visit.ts';
import { topPanel } from './top-bar/top-panel.ts';

/** Until there is a page with all settings, the menu has the one that everybody needs at once. */
function soundSwitch(host: Host): void {
  const { sounds } = host.get(Game);
  const show = () =>
    menuItem(host, {
      id: 'sound',
      icon: sounds.isMuted ? 'mute' : 'sound',
      caption: sounds.isMuted ? 'top_sound_off' : 'top_sound_on',
      open: () => (sounds.isMuted = !sounds.isMuted),
    });
  host.on(sounds.changed, show);
  show();
}

/** The player will want to see the machines that a new level opens. */
function fetchUnlocked(host: Host): void {
  const purse = host.get(wallet);
  let known = purse.status;
  host.on(purse.changed, (now) => {
    const isNewLevel = known.changes >= 0 && now.level > known.level;
    known = now;
    if (!isNewLevel) return;
    const packages = host
      .get(games)
      .findByUnlockLevel(now.level)
      .flatMap((game) => (game.canOpen ? game.facts.packages : []));
    for (const id of packages) host.get(remoteResources).enqueue(id);
  });
}

const updateMachines = (host: Host, { type, ...options }: { type: MachineType } & MachineRequestOptions) =>
  host.get(games).updateMachines(type, options);

/** What of the lobby is there in machines, too. */
export default feature({
  always: [
    answer(Lobby, { launch, launchWithNavigation, launchRequested }),
    (host) => host.on(Lobby.switchGame, (wanted) => launch(host, wanted)),
    answer(Catalogue, {
      updateBadges,
      updateMachines,
      ensureMachines: (host, wanted) =>
        host.get(games).getGameModelsByType(wanted.type).length > 0 ? undefined : updateMachines(host, wanted),
    }),
    (host) =>
      host.on(Catalogue.betBoosterChanged, ({ isActive, machineIds }) => host.get(games).updateBetBoosterGames(isActive, machineIds)),
    iconOverlay(gameCrazeOverlay),
    followVisits,
    roomRequests,
    soundSwitch,
    fetchUnlocked,
    fill(MachineTopSlot, (host, node) => topPanel(host, node, () => host.publish(Machine.leave, {}))),
  ],
  game: [turnSideways, (host) => host.on(back, () => host.publish(Machine.leave, {}))],
});
