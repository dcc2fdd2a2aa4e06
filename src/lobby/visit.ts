/** What features may know of a visit to the lobby, and do to it. */

import { outlet } from '../framework/screen/outlets.ts';
import { type ArenaDestination, Machines } from '../machine/api.ts';
import { request, topic } from '../runtime/bus.ts';
import { type Host, perSession } from '../runtime/host.ts';
import type { Life } from '../runtime/life.ts';
import { OwnedList } from '../runtime/observable.ts';

export interface LobbyVisit {
  userCameFromSource: 'LOGIN' | 'LOBBY' | 'GAME';
  /** What the player has left their machine for. */
  arenaDestination: ArenaDestination | undefined;
}
export const lobbyVisit = perSession((): LobbyVisit => ({ userCameFromSource: 'LOGIN', arenaDestination: undefined }));

export function followVisits(host: Host): void {
  const visit = host.get(lobbyVisit);
  host.on(Machines.ready, () => void (visit.userCameFromSource = 'GAME'));
  host.on(Machines.leave, ({ to, destination }) => void (visit.arenaDestination = to === undefined ? destination : undefined));
}

/** What the lobby asks of features when the player arrives. Each answer ends when its popups have closed. */
export const Arrival = topic('GB.LobbyArrival', {
  /** The slim lobby shows only its upper bar until this is answered. */
  showSlimDestination: request<{ destination: ArenaDestination }>('ShowSlimArenaDestination'),
  /** Only for logins that bring an address. */
  showEmailReminder: request<{ isBackFromGame: boolean }>('ShowEmailReminder'),
  /** These three follow each other when the player comes back from a machine. */
  showRegistrationReminder: request('ShowRegistrationReminderForBackToLobby'),
  processFirstCoupon: request('ProcessFirstCoupon'),
  triggerReturnToLobbyOffer: request('Trigger ReturnToLobby Offer'),
});

/** The whole screen, in front of the hall and its bars. */
export const LobbyPluginOutlet = outlet('lobbyPlugins');

export const lobbyCovers = perSession(() => ({ hidden: new OwnedList<Life>(), faded: new OwnedList<Life>() }));
/** Hides the hall and its bars until the host ends, for a feature that takes the whole screen. */
export const hideLobbyUi = (host: Host): void => host.get(lobbyCovers).hidden.add(host, host);
/** Darkens all above the lower bar until the host ends. */
export const showFadeForLotto = (host: Host): void => host.get(lobbyCovers).faded.add(host, host);

/** What the player has made small to come back to, and the bubble that stands for it. */
class MinimizedState {
  bubble: Life | undefined;
  minimizedPayload: unknown;

  destroyBubble(): void {
    this.bubble?.end();
    this.bubble = undefined;
  }
  clearMinimizedState(): void {
    this.minimizedPayload = undefined;
    this.destroyBubble();
  }
}
export const minimizedState = perSession(() => new MinimizedState());
