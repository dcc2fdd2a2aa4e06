import type { Host } from '../../../runtime/host.ts';
import { byKey, int } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { personalOffers } from '../api.ts';

const Notes = saved({ RevealedDeals: byKey(int) });

/** Which card the player has turned over in each offer. A new start of the game gives no second try. */
export class RydUserSelectionStorage {
  readonly #notes;
  constructor(host: Host) {
    this.#notes = host.get(Notes);
  }
  positionIn(offerId: string): number | undefined {
    return this.#notes.RevealedDeals[offerId];
  }
  select(offerId: string, position: number): void {
    this.#notes.RevealedDeals = { ...this.#notes.RevealedDeals, [offerId]: position };
  }
  /** Forgets those of all other offers. */
  actualize(offerIds: readonly string[]): void {
    const kept = Object.entries(this.#notes.RevealedDeals).filter(([offerId]) => offerIds.includes(offerId));
    this.#notes.RevealedDeals = Object.fromEntries(kept);
  }
}

const offerTypes = ['REVEAL_YOUR_DEAL', 'RUN_OUT_OF_COINS_REVEAL_YOUR_DEAL'];

export function actualizeSelections(host: Host): void {
  const active = host.get(personalOffers).getMultipleActiveOffersByTypes(offerTypes);
  new RydUserSelectionStorage(host).actualize(active.map(({ offerId }) => offerId));
}
