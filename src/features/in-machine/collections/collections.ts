/*
 * Shows a machine's collection panel and keeps it in step with the server. State and view load
 * together; after that an update from the server is only noted, and the panel catches up when the
 * machine publishes `startAnimation`. `finished` answers that signal once the new symbols have had
 * their time. The same pass renews the marks on reel symbols that are still missing. Rewards are
 * handed on as soon as their update arrives.
 */
import { Game } from '../../../engine/game/game.ts';
import type { Picture } from '../../../engine/render/texture.ts';
import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { Pictures } from '../../../framework/views/pictures.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, holder, label, picture, sceneView, states } from '../../../framework/views/view.ts';
import { Collections, type CollectionsInitData } from '../../../machine/api.ts';
import { type Marker, symbolMarks } from '../../../machine/icon-watermarks/api.ts';
import { rewardsAfterSpin } from '../../../machine/spin-rewards/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { words } from '../../../runtime/words.ts';
import { CollectionsServer, type CollectionsState, CollectionsUpdated } from './server.ts';

const log = logger('Collections', Category.MACHINE);

const Panel = sceneView('CollectionsModule/scenePanel@.object', {
  lock: states('collectionsPanel', 'locked', 'unlocked'),
  open: button('collectionsBtn'),
  title: label('setTxt'),
  items: holder('items'),
});
const Item = sceneView('CollectionsModule/sceneItem.object', {
  look: states('collectionItem', 'missing', 'found', 'isNew'),
  symbol: picture('itemSymbol', 'fit'),
});
/**
 * Leaves room for the jump of a new symbol, which takes 520 ms, before `finished` goes out.
 */
const updateMs = 700;

/** What the machine's collections are, as the player sees them. Both halves load side by side. */
export async function collections(host: Host, { collectionsId, holderId, pictureOf }: CollectionsInitData): Promise<void> {
  const fail = (why: string) => void log.error(`Collections. ${why}, Collections ID = ${collectionsId}`);

  /** Shows what has been found since. Nothing before there is something to see. */
  let update: (() => Promise<void>) | undefined;
  // Listens before anything has loaded. Until `update` is set, or if loading fails, the signal is
  // answered straight away, so a machine waiting for `finished` is not held up.
  host.on(Collections.startAnimation, async (value) => {
    await update?.();
    host.publish(Collections.finished, value);
  });

  // `ready` goes out after a failed request as well: it says that the asking is over, not that
  // there is a state.
  async function initCollections(): Promise<CollectionsState | undefined> {
    const state = await host.attempt(host.ask(CollectionsServer.state, { collectionsId }));
    if (!state) fail("Collections initial state doesn't obtained from service");
    host.publish(Collections.ready, '');
    return state ?? undefined;
  }
  // A holder that is not on the screen and a view that can't be built end the same way, as
  // undefined.
  async function initCollectionsResource() {
    log.debug(`Collections. Init collectionsView with InitData ${collectionsId} in ${holderId}`);
    const into = host.get(Game).screen.find(holderId);
    const view = into && (await host.attempt(build(host, Panel, into)));
    if (!view) fail('Collections resource are not loaded');
    return view ?? undefined;
  }
  const [first, view] = await Promise.all([initCollections(), initCollectionsResource()]);
  // One half is of no use without the other. Returning here leaves `update` unset, so the machine
  // still gets its `finished`.
  if (!first || !view) return void (await interrupt(host, { rank: 'news', in: ['GAME'] }, (me) => me.show(GenericErrorPopup, {})));

  // `shown` is what the panel displays, `newest` what the server told last. They are compared as
  // objects, so the same one in both means there is nothing to catch up with.
  let shown = first;
  let newest = first;

  const items = rows(host, view.items, Item, (item, { id, isFound, isNew }: { id: number; isFound: boolean; isNew: boolean }) => {
    item.symbol.picture = pictureOf(id);
    item.look.state = isNew ? 'isNew' : isFound ? 'found' : 'missing';
  });
  // Awaited before the first `show`, which passes it to the marker. If it can't be loaded, the
  // error is reported and the symbols go unmarked, but the panel works.
  const picture = await markPicture(host);
  const mark = symbolMarks(host, 'Collections');
  const give = rewardsAfterSpin(host, 'collections_full');
  const show = (state: CollectionsState) => {
    const had = (iconId: number) => shown.items.some((item) => item.iconId === iconId && item.isFound);
    view.lock.visible = !state.isHidden;
    view.lock.state = state.isUnlocked ? 'unlocked' : 'locked';
    view.title.text = words(host, 'collections_set', state.set, state.sets);
    // New is what is found now but was not when last shown. On the first call `state` is `shown`
    // itself, so finds from earlier visits don't jump. `shown` may only be replaced after this
    // line, since `had` reads the old one.
    items.show(state.items.map(({ iconId, isFound }) => ({ id: iconId, isFound, isNew: isFound && state !== shown && !had(iconId) })));
    shown = state;
    mark(missingMarker(state, picture));
  };
  show(first);

  host.on(view.open.tapped, () =>
    showTip(host, view.open, shown.isUnlocked ? words(host, 'collections_rule') : words(host, 'collections_locked', shown.unlockLevel)),
  );
  // Each message carries the whole state, so when several arrive before the signal, the last one
  // is enough to show. The rewards are split off and given for each of them.
  host.on(CollectionsUpdated, ({ rewards, ...state }) => {
    // The message goes to whoever listens, whichever collection it is about.
    if (state.collectionsId !== collectionsId) return;
    newest = state;
    give(rewards);
  });
  // Set last, when the first state is on show and there is something to compare with.
  update = async () => {
    if (newest === shown) return;
    show(newest);
    await host.delay(updateMs);
  };
}

/** The reels have it at hand when a symbol comes in. */
const markPicture = (host: Host) =>
  host.wait(host.get(Pictures).get('Collections/mark', host)).catch((error: unknown) => host.report(error));

/** Symbols that are still wanted bear a mark on the reels. */
function missingMarker({ isUnlocked, items }: CollectionsState, picture: Picture | void): Marker {
  // With 2 and 6 found out of 2, 4, 6 and 8, the marks go to 4 and 8. A locked collection marks
  // nothing.
  const missing = new Set(items.flatMap(({ iconId, isFound }) => (isFound ? [] : iconId)));
  return (icon) => (picture && isUnlocked && missing.has(icon) ? { picture, at: 'top right' } : undefined);
}
