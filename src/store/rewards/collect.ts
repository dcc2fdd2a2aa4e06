import { curves } from '../../engine/actions/easing.ts';
import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { SpriteNode } from '../../engine/nodes/sprite.ts';
import { createAnchorOver } from '../../framework/motion/anchor.ts';
import { coinsArrive, flyCoins, Purse } from '../../framework/motion/coins.ts';
import { flyTo, middleIn, pulse } from '../../framework/motion/motion.ts';
import { busy } from '../../framework/popups/busy.ts';
import type { Waiting } from '../../framework/popups/waiting.ts';
import { opened } from '../../framework/screen/outlets.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { type Host, Session } from '../../runtime/host.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { move, wait } from '../../runtime/steps.ts';
import { wallet } from '../../runtime/wallet.ts';
import { currencyOfSku, currencyPurse } from '../balance/currencies.ts';
import { rewardPicture } from './icons.ts';
import { groupedBy } from './kinds.ts';
import { getCoinsAmount, type Sku, unpacked } from './sku.ts';

/**
 * Does what follows when the player has got these items: balances are read anew, boosters start, a board opens.
 * It belongs to the session, so a screen that closes doesn't stop it, and one kind that fails stops no other.
 */
export async function postProcess(host: Host, skus: readonly Sku[]): Promise<void> {
  const session = host.get(Session);
  for (const [process, group] of groupedBy(session, unpacked(skus), 'process')) {
    try {
      await process(session, group);
    } catch (error) {
      session.report(error);
    }
  }
}

/** An item rises out of the node, shows itself, and flies to its counter in the bar. */
async function flyItem(host: Host, from: SceneNode, sku: Sku, place: number): Promise<void> {
  const currency = currencyOfSku.get(sku.skuId);
  const to = (currency && opened(host, currencyPurse(currency))) ?? opened(host, Purse);
  if (!to) return;
  const { flights } = host.get(Screen);
  const start = middleIn(flights, from);
  const shown = await rewardPicture(host, sku);
  const icon = host.own(Object.assign(new SpriteNode(host.get(Game)), start, { shown, scale: 0.2 }));
  flights.add(icon);
  const scale = 110 / (shown?.size[1] ?? 110);
  await host.animate(
    move(icon, { x: start.x + place * 120, y: start.y - 120, scale }, 300, curves.spring),
    wait(300),
    flyTo(icon, to, 480, curves.in, { x: 0, y: -120 }),
    () => icon.dispose(),
    pulse(to),
  );
}

/** Coins and other items fly from a node to the bar. */
export async function flyRewards(host: Host, from: SceneNode, skus: readonly Sku[]): Promise<void> {
  const items = skus.filter(({ skuId }) => skuId !== SkuId.COINS);
  await Promise.all([
    getCoinsAmount(skus) > 0 && flyCoins(host, from),
    ...items.map((sku, i) => host.run((me) => flyItem(me, from, sku, i - (items.length - 1) / 2))),
  ]);
}

/** They fly from the node, or from where it stood: a row of a list may go as soon as its reward is collected. */
function flightFrom(host: Host, from: SceneNode): (skus: readonly Sku[]) => Promise<void> {
  const place = createAnchorOver(host, from);
  return (skus) => flyRewards(host, from.isDisposed ? place : from, skus);
}

/**
 * The whole way of a reward: `collect` has the server pay it, it flies from the node, the bar counts up when it arrives,
 * and what follows is done. Gives what `collect` gave; nothing means that there was no reward. A function instead of the
 * node is a flight of its own.
 *
 * `collect` asks with the host that it is given, which stands in the same place and outlasts the screen: what is paid after the
 * player has left is shown where they are then. With `waiting`, the screen is covered meanwhile, and a failure is told and gives nothing.
 */
export async function collectRewards<R extends readonly Sku[] | undefined>(
  host: Host,
  from: SceneNode | ((skus: readonly Sku[]) => Promise<unknown>),
  collect: (me: Host) => Promise<R>,
): Promise<R>;
export async function collectRewards<R extends readonly Sku[] | undefined>(
  host: Host,
  from: SceneNode | ((skus: readonly Sku[]) => Promise<unknown>),
  collect: (me: Host) => Promise<R>,
  waiting: Waiting,
): Promise<R | undefined>;
export async function collectRewards(
  host: Host,
  from: SceneNode | ((skus: readonly Sku[]) => Promise<unknown>),
  collect: (me: Host) => Promise<readonly Sku[] | undefined>,
  waiting?: Waiting,
): Promise<readonly Sku[] | undefined> {
  const [session, purse] = [host.get(Session), host.get(wallet)];
  const collecting = host.child();
  const release = collecting.own(purse.hold());
  const fly = typeof from === 'function' ? from : flightFrom(collecting, from);
  const paying = session.run((me) => collect(me.at(host.place)));
  let seen: readonly Sku[] | undefined;
  const see = async (me: Host) => {
    const rewards = await me.wait(paying);
    seen = unpacked(rewards ?? []);
    return rewards;
  };
  try {
    const rewards = await (waiting ? busy(host, see, waiting) : see(host));
    if (seen?.length) await Promise.all([fly(seen), purse.confirm(), host.animate(coinsArrive, release)]);
    return rewards;
  } finally {
    collecting.end();
    if (seen) await postProcess(session, seen);
    else
      void paying.then(
        (late = []) => showLate(session, late),
        () => {},
      );
  }
}

/** Nothing where there is nothing to show, or nobody. */
export function showLate(session: Host, skus: readonly Sku[]): void {
  if (skus.length > 0 && !session.ended) session.start((me) => showUnseenRewards(me, skus));
}

/** For what has been paid while nobody saw it, as the player had left its screen: it flies to the bar from the middle of where they are now. */
export const showUnseenRewards = (session: Host, skus: readonly Sku[]): Promise<unknown> =>
  collectRewards(session, session.get(Screen).flights, async () => skus);
