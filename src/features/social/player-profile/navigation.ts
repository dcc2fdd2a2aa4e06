import { Signal } from '../../../runtime/signal.ts';
import type { PlayerProfilePageType } from './api.ts';

/** What happens once the popup has closed: nothing, or the player goes to a machine. */
export interface CloseRequest {
  readonly machineId?: number;
}

/** By this the pages of one open popup lead to each other, and out of it. */
export class PlayerProfileNavigation {
  readonly pageChangeRequested = new Signal<PlayerProfilePageType>();
  readonly pageChanged = new Signal<PlayerProfilePageType>();
  readonly closeProfileRequested = new Signal<CloseRequest>();
  #currentPage: PlayerProfilePageType = 'HOME';

  get currentPage(): PlayerProfilePageType {
    return this.#currentPage;
  }

  requestChangePage(page: PlayerProfilePageType): void {
    this.pageChangeRequested.emit(page);
  }
  /** The popup shows it now. */
  changePage(page: PlayerProfilePageType): void {
    this.#currentPage = page;
    this.pageChanged.emit(page);
  }
  requestCloseProfile(wish: CloseRequest = {}): void {
    this.closeProfileRequested.emit(wish);
  }
}
