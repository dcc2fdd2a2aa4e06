import type { ActionResult, ActionSource, UserAction } from '../../framework/user-actions.ts';
import { event, request, topic } from '../../runtime/bus.ts';
import { perSession } from '../../runtime/host.ts';
import { OwnedList } from '../../runtime/observable.ts';

/** Asked of the hall by banners and by the menu. */
export const RoomRequests = topic('GB.Rooms', {
  openLobby: event('OpenLobbyRoom'),
  openClassicRoom: event('OpenClassicRoom'),
  openFavorites: event('OpenFavorites'),
});

export const InAppActions = topic('IN_APPS', {
  /** Does what a message promises. Answers nothing when no action accepts it. */
  handle: request<UserAction, ActionResult | undefined>('HANDLE_IN_APP_ACTION'),
  /** Answered by the in-app messages: shows one of them, even if it has been seen. */
  open: request<{ inAppId: string; isForced: boolean }>('OpenInApp'),
});

/** Completes addresses of one kind before they are opened, such as those that must name the player. */
export interface UriResolver {
  isSupported(address: string): boolean;
  resolve(address: string): string;
}
export const uriResolvers = perSession(() => new OwnedList<UriResolver>());

/** "LOBBY_BANNER" is "LobbyBanner". */
export const toFullName = (source: ActionSource): string =>
  source.toLowerCase().replace(/(?:^|_)(.)/g, (_, first: string) => first.toUpperCase());
export const toAnalyticsName = (source: ActionSource): string => source.toLowerCase();
