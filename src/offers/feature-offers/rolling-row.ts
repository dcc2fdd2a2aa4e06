/** The options of a rolling offer, in the order in which they open. */

import { ListNode } from '../../engine/input/list.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { pulse } from '../../framework/motion/motion.ts';
import { showTip } from '../../framework/toolkit/tooltip.ts';
import { rows } from '../../framework/views/rows.ts';
import { button, holder, picture, sceneView, states, type View } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { logEvent } from '../../runtime/server.ts';
import type { Signal } from '../../runtime/signal.ts';
import { wait } from '../../runtime/steps.ts';
import { latest } from '../../runtime/turns.ts';
import { words } from '../../runtime/words.ts';
import type { PageOption } from '../../store/pages/api.ts';
import { TileEvents } from '../../store/tiles/api.ts';
import { type FeatureOffer, getActiveOption } from './model.ts';
import { showOption, tileOf } from './tiles.ts';

/** The state of the lock in front of each kind. */
const locks = { LOCKED: 'idleLock', ACTIVE: 'default', ACTIVE_UNLOCKED: 'hideLock', CLAIMED: 'Claimed' } as const;
type RollingOfferOptionViewType = keyof typeof locks;

export function optionViewType(position: number, active: number, isUnlocked: boolean): RollingOfferOptionViewType {
  if (position !== active) return position < active ? 'CLAIMED' : 'LOCKED';
  return isUnlocked ? 'ACTIVE_UNLOCKED' : 'ACTIVE';
}

interface ScrollItem {
  readonly id: number;
  /** Two small ones, or a single large one. */
  readonly options: readonly PageOption[];
}
/** Pairs, and at the end the grand prize by itself. */
export function scrollItemsOf(options: readonly PageOption[]): ScrollItem[] {
  const small = options.length - 1;
  const pairs = Array.from({ length: Math.ceil(small / 2) }, (_, i) => options.slice(2 * i, Math.min(2 * i + 2, small)));
  return [...pairs, options.slice(small)].map((pair, id) => ({ id, options: pair }));
}

/** Until the lock has sprung open. */
const unlockMs = 900;

const lock = (name: string) => states(name, ...Object.values(locks));
const PlaceOption = sceneView('RollingOffer/scenePlaceOption.object', {
  layout: states('layout', 'regular', 'small', 'singleSmall'),
  regularOption: holder('regularOption'),
  regularLock: lock('regularLock'),
  regularTip: button('regularTip'),
  firstOption: holder('firstSmallOption'),
  firstLock: lock('firstSmallLock'),
  firstTip: button('firstSmallTip'),
  secondOption: holder('secondSmallOption'),
  secondLock: lock('secondSmallLock'),
  secondTip: button('secondSmallTip'),
  arrow: holder('arrowContainer'),
  separator: picture('separatorIcon', 'fit'),
});
type PlaceView = View<typeof PlaceOption.parts>;

const slotsOf = (view: PlaceView, isSingle: boolean) =>
  isSingle
    ? [{ container: view.regularOption, lock: view.regularLock, tip: view.regularTip }]
    : [
        { container: view.firstOption, lock: view.firstLock, tip: view.firstTip },
        { container: view.secondOption, lock: view.secondLock, tip: view.secondTip },
      ];

/** Until the first one has shown where the row leads, a rolling offer starts at its end. Once is enough while the program runs, also after a new login. */
let hasShownEnd = false;

export async function rollingRow(
  host: Host,
  into: SceneNode,
  offer: FeatureOffer,
  isUnlocked: boolean,
  wanted: Signal<PageOption>,
): Promise<void> {
  const { page, assets } = offer;
  const items = scrollItemsOf(page.options);
  const activeOption = getActiveOption(offer);
  const active = activeOption ? page.options.indexOf(activeOption) : -1;
  const events = new TileEvents();
  host.on(events.buyClicked, ({ content }) => content.option.optionId === activeOption?.optionId && wanted.emit(content.option));

  const row = rows(host, into, PlaceOption, (view, { options, id }: ScrollItem, me) => {
    const isSingle = id === items.length - 1;
    view.layout.state = isSingle ? 'regular' : options.length > 1 ? 'small' : 'singleSmall';
    view.arrow.visible = !isSingle && !assets.isSeparatorHidden;
    view.separator.picture = assets.dynamicSeparatorIconUrl;
    const tiles = slotsOf(view, isSingle).map(({ container, lock: slotLock, tip }, i) => {
      const option = options[i];
      if (!option) return undefined;
      const position = page.options.indexOf(option);
      const type = optionViewType(position, active, isUnlocked);
      slotLock.state = locks[type];
      if (type === 'ACTIVE_UNLOCKED') me.start((one) => one.animate(wait(unlockMs), pulse(container, 1.12)));
      tip.visible = type === 'LOCKED';
      me.on(tip.tapped, () => showTip(me, tip, words(me, 'featureOffer_locked'), 3000));
      return showOption(me, container, option, (now) => tileOf(offer, now, position, 'STANDARD', type === 'CLAIMED'), events);
    });
    return Promise.all(tiles);
  });
  row.show(items);
  if (!(into instanceof ListNode)) return;
  /** Where the row rests, its options count as seen. */
  const tilesViewed = latest(host, async (me) => {
    await me.delay(700);
    const seen = items.slice(into.range.first, into.range.last + 1).flatMap(({ options }) => options.map(({ optionId }) => optionId));
    logEvent(me, 'PAYMENT_PAGE_TILES_VIEWED', { page_id: page.pageId, option_ids: seen.join(',') });
  });
  host.on(into.ranged, () => tilesViewed());
  const activeItem = items.findIndex(({ options }) => options.includes(page.options[active]!));
  host.start((me) => startRow(me, into, Math.max(0, activeItem)));
}

/** Brings the option whose turn it is before the player's eyes. The very first time, the grand prize comes first. */
async function startRow(host: Host, row: ListNode, activeItem: number): Promise<void> {
  await host.animate(wait(150)); // until it has been measured how long the row is
  row.scroll = hasShownEnd ? Math.min(row.spanOf(activeItem)?.[0] ?? 0, row.end) : row.end;
  if (hasShownEnd) return;
  hasShownEnd = true;
  await host.delay(1800);
  row.reveal(activeItem);
}
