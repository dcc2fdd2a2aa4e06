/** How a bonus game learns what the player does. */

import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import type { Undo } from '../../runtime/life.ts';
import { type BonusUserInput, chosen } from '../engine/input.ts';
import { idsOf } from '../engine/values.ts';
import type { Resources } from './actions.ts';

/** `start` is the game as it began, `click` the last answer. The host ends when the wait is cancelled. */
export type BonusUserInputWaiter<S = unknown, C = unknown> = (
  host: Host,
  resources: Resources,
  start: S,
  click: C | undefined,
) => Promise<BonusUserInput>;

/** One button, which then rests. Its scene may show that by the states `up` and `dis`. */
export const startButton =
  (id: string, states?: readonly [ready: string, pressed: string]): BonusUserInputWaiter =>
  async (host, resources) => {
    const button = resources.getResource(id);
    const show = (isReady: boolean) => {
      button.enabled = isReady;
      if (states) button.state = states[isReady ? 0 : 1];
    };
    show(true);
    try {
      await host.next(button.tapped);
    } finally {
      show(false);
    }
    return chosen(0);
  };

/** The same, but one press is for the whole game: whoever waits again goes on at once. */
export function startButtonOnce(...button: Parameters<typeof startButton>): BonusUserInputWaiter {
  const pressed = startButton(...button);
  let isPressed = false;
  return async (...wait) => {
    if (!isPressed) await pressed(...wait);
    isPressed = true;
    return chosen(0);
  };
}

/** A tap on something that is always alive: it is neither woken nor put to rest. */
export const startTap =
  (id: string): BonusUserInputWaiter =>
  async (host, resources) => {
    await host.next(resources.getResource(id).tapped);
    return chosen(0);
  };

/** Wakes what the player may tap while they have not started yet. What it gives puts all of it to rest again. */
export function subscribeItems(items: readonly SceneNode[], handler: (item: number) => void): Undo {
  const subscriptions = items.map((item, i) => {
    item.enabled = true;
    return item.tapped.add(() => handler(i));
  });
  return function unsubscribeItems() {
    for (const subscription of subscriptions) subscription.dispose();
    for (const item of items) item.enabled = false;
  };
}

export interface Items {
  /** `item_[0..4]`: choices for the server, by their place in the range. */
  readonly items: string | readonly string[];
  /** What stands beside each item and tells of it. A tap on it chooses the item. */
  readonly signs?: string | readonly string[];
  /** Buttons that the client handles by itself, such as help. */
  readonly interact?: string | readonly string[];
  /** The items that can still be chosen. */
  readonly isLive?: (item: number) => boolean;
}
/** A board: the first tap counts, and nobody hears a second one. */
export const choiceOf = async (
  host: Host,
  resources: Resources,
  { items, signs = [], interact = [], isLive = () => true }: Items,
): Promise<BonusUserInput> => {
  const idsIn = (key: string | readonly string[]) => [key].flat().flatMap(idsOf);
  const choices = [
    ...[items, signs].flatMap((key) => idsIn(key).flatMap((id, i) => (isLive(i) ? { id, input: chosen(i) } : []))),
    ...idsIn(interact).map((id, i) => ({ id, input: chosen(i, 'INTERACT') })),
  ];
  return (await host.choiceFrom(choices, ({ id }) => resources.getResource(id).tapped)).input;
};
export const itemWaiter =
  (items: Items): BonusUserInputWaiter =>
  (host, resources) =>
    choiceOf(host, resources, items);
