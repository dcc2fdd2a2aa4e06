import { outlet } from '../framework/screen/outlets.ts';
import type { ArenaDestination } from '../machine/api.ts';
import { event, request, topic } from '../runtime/bus.ts';
import type { Flow, Host } from '../runtime/host.ts';
import { idle, type SyncContext } from '../runtime/turns.ts';
import type { MachineType } from './catalogue/catalogue.ts';
import { type HallItem, hallItems } from './hall/items.ts';
import type { LaunchSource } from './launch/launch-stack.ts';
import type { MachineRequestOptions } from './server.ts';
import { menu, Menu, type MenuItem } from './top-bar/menu.ts';

export const Lobby = topic('GB.Lobby', {
  /** Opens a machine, from wherever the player is. Answers whether it can be opened. */
  launch: request<Launch, { isLaunched: boolean }>('LaunchGame', { isLaunched: false }),
  /** The same, after the hall has scrolled to the machine. */
  launchWithNavigation: request<Launch, { isLaunched: boolean }>('LaunchGameWithNavigation', { isLaunched: false }),
  /** The same for those outside the client: "MachineId", "MachineLaunchSource", "ContextId", "OriginId". */
  launchRequested: request<unknown>('LaunchGameRequest'),
  switchGame: event<Launch>('SwitchGame'),
  /** The hall asks the server anew and is built again. */
  reload: event('ReloadArena'),
  /** A feature takes the whole screen, and the memory of the hall with it: `Arrival.showSlimDestination` is asked, then the hall is built again. */
  makeRoom: event<{ destination: ArenaDestination }>('OpenSlimArena'),
  /** The player is in the hall. */
  opened: event('ArenaOpened'),
  /** The machines have their pictures, or these are late: what the player doesn't need at once may come now. */
  loaded: event('ArenaLoaded'),
  /** All that a machine shows is there, so many ms after they have asked for it. */
  downloaded: event<{ machine: number; ms: number }>('SlotGameResourceReady'),
  /** The screen begins to close over where they are, and opens on that machine. */
  entering: event<{ machine: number }>('MachineEntering'),
  /** They have chosen a machine. */
  completed: event('ArenaComplete'),
  /** Just before `closed`. */
  stopped: event('FaceliftArenaStopped'),
  /** The hall is gone. */
  closed: event('ArenaClosed'),
  /** A machine has opened: a link that asks for a popup may now have it. */
  deeplinksWanted: event('ProcessDeeplinks'),
  /** The bonus on the hill of the lower bar has been played and paid. */
  bonusCollected: event<{ type: string }>('BonusCollected'),
});

/** Keeps what the lobby knows of machines up to date. */
export const Catalogue = topic('GB.Catalogue', {
  updateBadges: request('UpdateBadges'),
  updateMachines: request<{ type: MachineType } & MachineRequestOptions>('UpdateMachines'),
  /** Asks the server only if none of that type are known, and only once unless told to retry. False when it has not answered. */
  ensureMachines: request<{ type: MachineType } & MachineRequestOptions, boolean>('EnsureMachines', false),
  /** The same for those outside the client: "MachineType", "WithRetry", "TimeoutSeconds". */
  ensureMachinesRequested: request<unknown>('EnsureMachinesRequest'),
});
/** All machines of the game: `host.get(games).getById(585)?.name`. */
export { games } from './catalogue/catalogue.ts';
export type { GameModel } from './catalogue/game-model.ts';
export { Contributions } from './contributions.ts';
export { membership } from './catalogue/membership.ts';
export {
  addItemInLaunchStack,
  getLastOpenSlotId,
  LastGame,
  type LaunchSource,
  launchSourceOf,
  launchStack,
  originOf,
} from './launch/launch-stack.ts';
export { Arrival, LobbyPluginOutlet, lobbyVisit, minimizedState, showFadeForLotto } from './visit.ts';

export interface Launch {
  /** -1 for none, such as the last machine of a player who has opened none yet. */
  readonly machineId: number;
  readonly launchSource?: LaunchSource;
  /** Within the source: a banner, an event. */
  readonly additionalId?: string;
  /** Of the flow that has started it all. */
  readonly originId?: string;
}

/** The upper bar, in the lobby and in machines: beside the coins, and before the menu. */
export const TopPurseOutlet = outlet('topPurse');
export const TopButtonOutlet = outlet('topButton');
/** Views of a feature's own beside the icons of the lower bar, 100 by 96. The usual icon is `barIcon` of `bottom-bar/api.ts`. */
export const BarLeftOutlet = outlet('barLeft');
export const BarRightOutlet = outlet('barRight');
/** A line in the menu of the upper bar. Call it again when something in it has changed. */
export const menuItem = (host: Host, item: MenuItem): void => host.get(menu).put(host, item);
/** Waits while that menu is open. */
export const menuSync = (host: Host): SyncContext => idle(host, Menu.opened, Menu.closed);
/** Something between the machines: `always: [hallItem({ id: 'race', kind: 'FeatureView', show: raceFrame })]`. */
export const hallItem =
  (item: HallItem): Flow =>
  (host) =>
    host.get(hallItems).put(host, item);
