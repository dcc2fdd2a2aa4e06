import { type Host, perSession } from '../../../runtime/host.ts';
import { OwnedList } from '../../../runtime/observable.ts';
import type { Signal } from '../../../runtime/signal.ts';
import type { Card } from './album.ts';

/** Leads to the page of a card that the player has received. */
export type OpenAt = (card: Card, iteration: number) => unknown;

/** Received cards that wait for another feature to show them, such as those of the clan. */
interface CardInbox {
  readonly hasAny: boolean;
  readonly added: Signal;
  /** The player has seen what waited, and what it has finished. */
  readonly shown: Signal;
  /** Shows what could not be shown before. */
  retry(): void;
  show(host: Host, openAt: OpenAt): Promise<void>;
}
export const cardInboxes = perSession(() => new OwnedList<CardInbox>());
