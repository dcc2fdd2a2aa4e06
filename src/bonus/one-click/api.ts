/** Games of one choice: where their scenes come from, and who plays which type. */

import type { SceneNode } from '../../engine/nodes/node.ts';
import { type Flow, type Host, perSession } from '../../runtime/host.ts';
import type { Life } from '../../runtime/life.ts';
import { OwnedList } from '../../runtime/observable.ts';
import type { GamePreview, MiniGameParams, Wedge } from './mini-games.ts';
import type { OneClickRequest } from './request.ts';

export * from './builders.ts';
export * from './mini-games.ts';
export type { OneClickRequest } from './request.ts';

/** A scene that somebody already shows, lent to the game that follows. */
export interface ReadyResourceHandler {
  /** Whoever shows the scene. A game in it is cancelled when they go. */
  readonly owner: Life;
  /** Such as "minigame_461". */
  readonly resourceId: string;
  /** The node of the scene in which the game may show itself. */
  readonly holderId: string;
  readonly resource: SceneNode;
}

/** The game that follows looks for the scene of its machine under this name. */
export const resourceIdOf = (gameId: number | string): string => `minigame_${gameId}`;

class ResourceContainer {
  readonly #handlers = new Map<string, ReadyResourceHandler>();

  /** Until it is removed, or its owner ends. */
  addResourceHandler(handler: ReadyResourceHandler): void {
    this.#handlers.set(handler.resourceId, handler);
    handler.owner.own(() => this.#handlers.get(handler.resourceId) === handler && this.removeResourceHandler(handler.resourceId));
  }
  removeResourceHandler(resourceId: string): void {
    this.#handlers.delete(resourceId);
  }
  find(resourceId: string): ReadyResourceHandler | undefined {
    return this.#handlers.get(resourceId);
  }
}
export const oneClickMiniGameResourceContainer = perSession(() => new ResourceContainer());

/** Makes what a game's scene shows: of the preview when it opens, and of the wedge that was chosen. One serves one game. */
export interface DataBuilder<S, C> {
  buildStartDto(preview: GamePreview): S & { readonly state: 'START' };
  buildClickDto(wedge: Wedge, start: S): C & { readonly state: 'FINISH' };
}

export interface OneClickGame {
  readonly type: string;
  /** The machine for which it is played like this. Without one it is for all. */
  readonly skinId?: number;
  /** Plays it in the lent scene, or in a place of its own. False when the player has left it. */
  readonly play: (host: Host, game: MiniGameParams, request: OneClickRequest, lent?: ReadyResourceHandler) => Promise<boolean>;
}
export const oneClickGames = perSession(() => new OwnedList<OneClickGame>());

/** While the feature runs: `always: [offersOneClickGame({ type: 'choose-minigame', play })]`. */
export const offersOneClickGame =
  (game: OneClickGame): Flow =>
  (host) =>
    host.get(oneClickGames).add(host, game);
