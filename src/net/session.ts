import { iface } from '../runtime/inject.ts';
import { Signal } from '../runtime/signal.ts';
import type { Device } from './device.ts';
import { type LoginMode, loginModes } from './login-modes.ts';
import type { Entered, LoginResponse } from './login/authentication.ts';

/** These two outlast sessions: a listener hears every login from then on. The first tells the user id. */
export const authenticationDataReceived = new Signal<string>();
export const userRegistered = new Signal<LoginMode>();

/** The logged-in player. */
export class GameSession {
  /** The server knows the session by another id now. */
  readonly renewed = new Signal();
  /** The server has refused it; a new one is on its way. */
  readonly gameSessionExpired = new Signal();
  /** Their social network no longer lets the game see their data. */
  readonly socialSessionExpired = new Signal();
  readonly userId: string;
  readonly loginMode: LoginMode;
  readonly clientType: number;
  /** As the platform of their login knows them; empty for guests. */
  readonly userSnId: string;
  /** Who they are among their friends, if their login tells. */
  readonly profile: { readonly id: string; readonly name: string } | undefined;
  /** The game has been installed from the web. */
  readonly isPwaClient: boolean;
  /** The player has just been registered. */
  readonly isNew: boolean;
  /** The account is tied to another one that can be logged in elsewhere. */
  readonly isAssociated: boolean;
  /** A guest has played here until this login, and their game stays on the device. */
  readonly hasLeftGuest: boolean;
  #response: LoginResponse;

  constructor(player: Entered, { loginMode, clientType, credentials, market }: Device) {
    this.userId = player.user_id;
    this.#response = player;
    this.userSnId = player.userSnId;
    this.isNew = player.isNew;
    this.isAssociated = player.is_associated ?? false;
    this.hasLeftGuest = player.hasLeftGuest ?? false;
    this.loginMode = loginMode;
    this.clientType = clientType;
    this.isPwaClient = market === 'pwa' || loginMode === loginModes.PWA_HUBSIGN;
    this.profile = loginMode.hasSocialProfile ? { id: player.userSnId, name: credentials?.name ?? '' } : undefined;
  }

  get sessionId(): string {
    return this.#response.session_id;
  }

  get sessionToken(): string {
    return this.#response.session_token ?? '';
  }

  /** All that the last login has told, such as the tier and the welcome bonus. */
  get loginResponse(): LoginResponse {
    return this.#response;
  }

  renew(response: LoginResponse): void {
    this.#response = response;
    this.renewed.emit();
  }
}
export type IGameSession = GameSession;
export const IGameSession = iface<GameSession>('IGameSession');
