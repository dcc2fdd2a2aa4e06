import { iface } from '../runtime/inject.ts';
import { Signal } from '../runtime/signal.ts';
import type { LoginAnswer } from './account.ts';
import type { Device } from './device.ts';
import type { LoginMode } from './login-modes.ts';

/** The logged-in player. */
export class GameSession {
  /** The server knows the session by another id now. */
  readonly renewed = new Signal();
  readonly userId: string;
  readonly loginMode: LoginMode;
  readonly clientType: number;
  readonly userSnId = '';
  readonly isPwaClient = false;
  /** The account is tied to another one that can be logged in elsewhere. */
  readonly isAssociated: boolean;
  #sessionId: string;

  constructor(
    answer: LoginAnswer,
    device: Device,
    /** The player has just been registered. */
    readonly isNew: boolean,
  ) {
    this.userId = answer.user_id;
    this.#sessionId = answer.session_id;
    this.isAssociated = answer.is_associated;
    this.loginMode = device.loginMode;
    this.clientType = device.clientType;
  }

  get sessionId(): string {
    return this.#sessionId;
  }

  renew(sessionId: string): void {
    this.#sessionId = sessionId;
    this.renewed.emit();
  }
}
export type IGameSession = GameSession;
export const IGameSession = iface<GameSession>('IGameSession');
