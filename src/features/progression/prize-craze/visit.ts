import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { Host } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { Signal } from '../../../runtime/signal.ts';
import { EMPTY, type PrizeCrazeState } from './model.ts';
import { shownState } from './state.ts';

/** What the parts of an open arena share. */
export class ArenaVisit {
  /** Of the event that it was opened for: when the next season begins, this one is empty. */
  readonly state: Observable<PrizeCrazeState>;
  readonly isPurchaseInProgress = new Observable(false);
  readonly claimsInProgress = new Observable(0);
  /** With the button that the player has tapped. */
  readonly lockedMissionClaimAttempted = new Signal<SceneNode>();
  readonly purchased = new Signal();

  constructor(host: Host) {
    const { value: opened, changed } = host.get(shownState);
    this.state = new Observable(opened);
    host.on(changed, (now) => void (this.state.value = now.eventId === opened.eventId ? now : EMPTY));
  }

  get isBusy(): boolean {
    return this.isPurchaseInProgress.value || this.claimsInProgress.value > 0;
  }

  /** One of the season's pictures, if it has any. */
  art(assetName: string) {
    const { assetId } = this.state.value;
    return assetId ? { assetId, assetName } : undefined;
  }
}
