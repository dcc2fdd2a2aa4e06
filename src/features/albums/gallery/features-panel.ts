/** Features of the albums, the most urgent first: in a row beside the albums, or by name in their place. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { showBadge } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, holder, label, list, picture, sceneView, states } from '../../../framework/views/view.ts';
import { guestOf } from '../../../framework/widgets/widget.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable } from '../../../runtime/observable.ts';
import { int, list as listOf, text } from '../../../runtime/record.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { albumWidgets, albumWidgetTypes, GlimCards, type OwnedWidget } from '../glim-cards/api.ts';

const log = logger('AlbumFeatureWidgets', Category.FEATURE);

/**
 * One entry of the operators' order: `type` is compared with a widget's id, and it is the value of
 * `priority` that counts, not the place in the list.
 */
interface IndicationPriority {
  readonly type: string;
  readonly priority: number;
}
const Priorities = { priorities: listOf({ type: text, priority: int }) };
/** By collection, as the operators have set them last. */
const priorities = perSession(() => new Map<number, readonly IndicationPriority[]>());
/**
 * An empty list stands for a collection without an order; `inOrder` then ranks all widgets alike
 * and falls back on our own order.
 */
const getPriorities = (host: Host, collectionId: number): readonly IndicationPriority[] => host.get(priorities).get(collectionId) ?? [];
/** Without an answer, the order stays as it was. */
async function loadPriorities(host: Host, collectionId: number): Promise<void> {
  // Each collection has an asset of its own: for 7 it is `album_indications_7`.
  const asset = await optionalAsset(host, `album_indications_${collectionId}`);
  const found = asset?.object('priorities_override', Priorities);
  // The new list replaces the earlier one whole; entries are not merged.
  if (found) host.get(priorities).set(collectionId, found.priorities);
}

/**
 * A widget with what it had waiting when it was last asked. Its `id` decides the rank, the view in
 * the row and whether packs are taught.
 */
interface Shown {
  readonly id: string;
  readonly widget: OwnedWidget;
  /**
   * Zero still gives the widget its place in the row and on the page, but no mark among the
   * indications.
   */
  readonly waiting: number;
}
/** Greater numbers come first; those that the operators don't name keep our own order behind them. */
const inOrder = <T extends { readonly id: string }>(shown: readonly T[], order: readonly IndicationPriority[]): T[] => {
  const own = (id: string) => (albumWidgetTypes as readonly string[]).indexOf(id);
  const rank = (id: string) => order.find(({ type }) => type === id)?.priority ?? -Infinity;
  // Equal ranks are compared first, because two unnamed widgets both have -Infinity, and
  // subtracting those would give NaN. With our own order A, B, C and only B named, at 5, the
  // result is B, A, C. The list passed in stays as it was.
  return shown.toSorted((a, b) => (rank(a.id) === rank(b.id) ? own(a.id) - own(b.id) : rank(b.id) > rank(a.id) ? 1 : -1));
};

const Panel = sceneView('Heroes/Gallery/Widgets/sceneFeaturesPanel.object', { widgets: holder('albumWidgets') });
/**
 * The part names are the same as in `PackContent`, so one function can fill either view in the
 * row.
 */
const WidgetItem = sceneView('Heroes/Gallery/Widgets/sceneWidgetItem.object', {
  open: button('albumWidgetBtn'),
  icon: picture('iconTabHolder', 'fit'),
  badge: holder('albumWidgetBadge'),
});

/** Packs lie there as themselves. */
const PackContent = sceneView('GlimCardsVer2/Pack/GalleryPack/sceneGallleryPackContent.object', {
  ...WidgetItem.parts,
  icon: picture('contentHolder', 'fit'),
});
export const packTutorial = 'card-pack-album-gallery-tutorial';
const teachPacks = (host: Host) =>
  tutorial(host, packTutorial, 'Local', [
    { stepIndex: 1, text: words(host, 'gallery_packs_1'), highlight: ['contentHolder'], finger: 'contentHolder' },
    { stepIndex: 2, text: words(host, 'gallery_packs_2'), highlight: ['albumsHolder'] },
  ]);

/**
 * Shared by both toggles, so that `showFeatures` can set them against each other.
 */
const look = states('tabStates', 'off', 'on');
const AlbumsToggle = sceneView('Heroes/Gallery/Toggle/sceneAlbumsToggle.object', { choose: button('showAlbumsBtn'), look });
const FeaturesToggle = sceneView('Heroes/Gallery/Toggle/sceneFeaturesToggle.object', {
  choose: button('showFeaturesBtn'),
  look,
  indication: holder('toggleIndication'),
});
const Page = sceneView('Heroes/Gallery/Widgets/sceneFeaturesPage.object', { features: list('albumFeatures') });
const FeatureItem = sceneView('Heroes/Gallery/Widgets/sceneFeatureItem.object', {
  open: button('albumFeatureBtn'),
  icon: picture('featureIcon', 'fit'),
  name: label('featureTxt'),
  badge: holder('featureBadge'),
});

const Indication = sceneView('Heroes/Gallery/Widgets/sceneIndication.object', { picture: picture('indicationHolder', 'fit') });
/** Marks for what waits, the most urgent first. Where only one has room, a new one takes the place of the last. */
export function indications(host: Host, into: SceneNode, waiting: Observable<readonly Shown[]>, most: number): void {
  const marks = rows(host, into, Indication, (mark, { widget }: Shown) => void (mark.picture.picture = widget.picture));
  // The list comes already sorted, so cutting it keeps the most urgent: with `most` at 1, just the
  // first.
  waiting.watch(host, (now) => marks.show(now.slice(0, most)));
}

/** The player sees either their albums, or all features by name. */
async function toggles(host: Host, into: SceneNode, page: SceneNode, waiting: Observable<readonly Shown[]>): Promise<void> {
  // Built one after the other, so that the albums' toggle comes first in the row however long each
  // takes to load.
  const [albums, features] = [await build(host, AlbumsToggle, into), await build(host, FeaturesToggle, into)];
  indications(host, features.indication, waiting, 1);
  // Page, both tabs and the published event change together here; setting one of them elsewhere
  // would leave the others behind.
  const showFeatures = (isChosen: boolean) => {
    page.visible = isChosen;
    albums.look.state = isChosen ? 'off' : 'on';
    features.look.state = isChosen ? 'on' : 'off';
    host.publish(isChosen ? GlimCards.hideDefaultContent : GlimCards.showDefaultContent);
  };
  host.on(albums.choose.tapped, () => showFeatures(false));
  host.on(features.choose.tapped, () => showFeatures(true));
  showFeatures(false);
}

/** So many have room beside the albums; all of them are on the page. */
const mostInRow = 4;

interface Places {
  readonly row: SceneNode;
  readonly page: SceneNode;
  readonly toggles: SceneNode;
}
/** Answers what waits for the player, the most urgent first. What is told about the packs comes after `introduce`. */
export async function featuresPanel(
  host: Host,
  places: Places,
  collectionId: number,
  introduce: (host: Host) => Promise<void>,
): Promise<Observable<readonly Shown[]>> {
  // Still empty when the caller may get it, since the first load isn't awaited; it has to be
  // watched, not read once.
  const waiting = new Observable<readonly Shown[]>([]);
  // These two go to different places, so they can load side by side without a question of order.
  const [panel, page] = await Promise.all([build(host, Panel, places.row), build(host, Page, places.page)]);
  const inRow = rows(
    host,
    panel.widgets,
    ({ id }: Shown) => (id === 'CARD_PACKS' ? PackContent : WidgetItem),
    (item, { widget, waiting }: Shown) => {
      item.icon.picture = widget.picture;
      showBadge(item.badge, waiting);
    },
  );
  const onPage = rows(host, page.features, FeatureItem, (item, { widget, waiting }: Shown, me) => {
    item.icon.picture = widget.picture;
    item.name.text = words(me, widget.title).toUpperCase();
    showBadge(item.badge, waiting);
  });
  // An empty array means no place for the widget, and `flat` drops it later. Errors are caught for
  // each widget, because a single rejection would make `Promise.all` lose the others too.
  const load = async (widget: OwnedWidget): Promise<Shown | []> => {
    try {
      // A widget may answer with a number or a promise of one; `Promise.resolve` takes both.
      const waiting = await host.wait(Promise.resolve(widget.waiting(widget.owner)));
      return waiting === undefined ? [] : { id: widget.type, widget, waiting };
    } catch (error) {
      // Once the host has ended, the error is passed on and not logged as a failure of the widget.
      if (host.ended) throw error;
      log.error('Initialize widgets in panel error', error);
      return [];
    }
  };
  const show = latest(host, async (me) => {
    const all = (await me.wait(Promise.all(me.get(albumWidgets).value.map(load)))).flat();
    const shown = inOrder(all, getPriorities(me, collectionId));
    // Cut after sorting: of six widgets, the four most urgent stand in the row, and all six on the
    // page.
    const beside = shown.slice(0, mostInRow);
    inRow.show(beside);
    onPage.show(shown);
    places.toggles.visible = shown.length > 0 || places.page.visible; // there is always a way back
    waiting.value = shown.filter((one) => one.waiting > 0);
    return beside;
  });
  // The widget runs in a guest of its owner's for as long as it is open. The counts are read again
  // after that guest has ended, so the badges follow what the player did there.
  const open = async ([, { widget }]: readonly [unknown, Shown]) => {
    const me = guestOf(host, widget.owner);
    await widget.open(me);
    me.end();
    await show();
  };
  host.on(inRow.tapped, open);
  host.on(onPage.tapped, open);
  host.on(GlimCards.cardsChanged, show);
  host.get(albumWidgets).watch(host, () => host.start(show));
  await toggles(host, places.toggles, places.page, waiting);
  // Started without waiting, so the caller gets its answer before the introduction is over. The
  // priorities are loaded before `show`, which sorts by them, and the packs are taught last.
  host.start(async (me) => {
    await loadPriorities(me, collectionId);
    const shown = await show();
    await introduce(me);
    // `shown` is what stands in the row. Packs ranked fifth or later have no `contentHolder` there
    // for the tutorial to point at, so it is left out for them.
    if (shown?.some(({ id }) => id === 'CARD_PACKS')) await teachPacks(me);
  });
  return waiting;
}
