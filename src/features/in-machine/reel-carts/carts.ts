/*
 * Shows a row of carts in a machine and lets their contents fly out after a spin. The first
 * contents are asked from the server, later ones come as messages. A flight needs both the stop of
 * the reels and the message, in either order: `due` keeps a message that came first,
 * `shouldNotifyLater` a stop that did. Once the contents have been published and had time to fly,
 * the row is filled again from `queue`.
 */
import { Game } from '../../../engine/game/game.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, holder, picture, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import { type CartContent, Carts, type CartsParameters, Machines } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { play, type Step } from '../../../runtime/steps.ts';
import { cartsServer, CartsUpdated } from './server.ts';

const log = logger('ReelCarts', Category.MACHINE);

/**
 * An id outside this set builds no view, so the feature ends with a warning.
 */
const resources = new Set([0, 1]);
const itemView = sceneView('CartsModule/sceneCart.object', {
  item: states('item', 'static', 'fadeout', 'anim'),
  content: picture('cartContent', 'fit'),
  holder: holder('contentHolder'),
  glow: holder('activeGlow'),
});
const cartsView = (resourceId: number) => sceneView(`CartsModule/Carts_${resourceId}/scene.object`, { carts: holder('carts') });

const visibleCartsCount = 5;
/** By content type; nothing lies in an empty cart. */
const contents = ['', 'ui/coin', 'ui/bag', 'ui/chest'];
const flightMs = 800;
/**
 * Shorter than the row on purpose: fillVisibleCarts pads with 0, so this shows five empty carts.
 */
const disabled = [0, 0];

interface CartItem {
  readonly id: number;
  readonly type: number;
  /** Of the loaded ones it rolls away first. */
  readonly isActive: boolean;
}

/** The carts of one machine, until the player leaves it. */
export async function reelCarts(host: Host, { resourceId, gameId, holderId }: CartsParameters): Promise<void> {
  const nodes = new Map<number, ViewOf<typeof itemView>>();
  // The newest contents from the server, which may be ahead of what the screen shows.
  let queue: readonly number[] = [];
  // What lies in the carts on screen, by reel. A slot is set to 0 as its content flies, so that it
  // can't fly twice.
  let active: number[] = [];
  /** The reels whose carts are to be emptied, once the server has said so. */
  let due: readonly number[] | undefined;
  let shouldNotifyLater = false;

  // The holder and the scene come before the question to the server, so a machine without room for
  // carts sends no request. Returning nothing makes the caller end the host.
  async function initialize() {
    const machineHolder = host.get(Game).screen.find(holderId);
    if (!machineHolder) return void log.error(`Can't find holder '${holderId}' for CartsModule in slot '${gameId}'`);
    const isKnown = resources.has(resourceId);
    const view = isKnown && (await host.attempt(build(host, cartsView(resourceId), machineHolder)));
    if (!view) return void log.warn(`Can't load carts resource for slot '${gameId}'`);
    const answer = await host.attempt(host.ask(cartsServer(gameId).getCarts));
    if (!answer?.carts.length) return void log.warn(`Carts service unavailable for slot '${gameId}'`);
    queue = answer.mode === 'DISABLED' ? disabled : answer.carts;
    return view;
  }
  const view = await host.attempt(covered(host, initialize, { overlay: 'invisible', longest: 10_000 }));
  if (!view) return host.end();

  const shown = rows(host, view.carts, itemView, (cart, { id, type, isActive }: CartItem) => {
    nodes.set(id, cart);
    // The holder is handed out with contentFly, so its place and alpha are put back before it
    // shows something new.
    Object.assign(cart.holder, { x: 0, y: 0, alpha: 1 });
    cart.content.picture = contents[type] ?? '';
    cart.content.node.visible = type > 0;
    cart.glow.visible = isActive;
    cart.item.state = resourceId === 1 && type > 0 ? 'anim' : 'static';
  });
  const fillVisibleCarts = () => {
    active = Array.from({ length: visibleCartsCount }, (_, reel) => queue[reel] ?? 0);
    // With [1, 0, 3, 0, 0] this gives 2, so the third cart glows. With all carts empty it gives
    // -1, and none does.
    const next = active.findLastIndex((type) => type > 0);
    shown.show(active.map((type, id) => ({ id, type, isActive: id === next })));
  };
  const clear = async () => {
    if (resourceId === 0) await host.animate(...[...nodes.values()].map(({ item }): Step => play(item, 'fadeout')));
    queue = disabled;
    fillVisibleCarts();
  };
  const announce = () => {
    // An empty list is not the same as undefined: it means that the message has come with nothing
    // to empty, and it is still published.
    if (!due) return void (shouldNotifyLater = true);
    const flying = due.flatMap((reelId): CartContent[] => {
      const [node, cartContentType] = [nodes.get(reelId)?.holder, active[reelId] ?? 0];
      if (!node || cartContentType === 0) return [];
      active[reelId] = 0;
      return [{ reelId, cartContentType, node }];
    });
    due = undefined;
    host.publish(Carts.contentFly, flying);
    // The row is filled only after the flight, and from the queue as it is then, so a message that
    // comes meanwhile already counts.
    host.start(async (me) => {
      if (flying.length > 0) await me.delay(flightMs);
      fillVisibleCarts();
    });
  };

  fillVisibleCarts();
  host.on(Machines.spinStarted, () => void (shouldNotifyLater = false)); // the message of the last spin has got lost
  host.on(Carts.reelsStopped, announce);
  host.on(CartsUpdated, async ({ gameId: machine, mode, carts, reels }) => {
    if (machine !== gameId) return;
    [queue, due] = [carts, reels];
    if (mode === 'DISABLED') await clear();
    // The reels have stopped before this message, so the flight is made up for now. Otherwise
    // `due` waits for the next stop.
    if (!shouldNotifyLater) return;
    shouldNotifyLater = false;
    announce();
  });
}
