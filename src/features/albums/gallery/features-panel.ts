/** Features of the albums in a row, the most urgent first, and a mark on the album that is collected now. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { showBadge } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, holder, picture, sceneView, states } from '../../../framework/views/view.ts';
import { guestOf } from '../../../framework/widgets/widget.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable } from '../../../runtime/observable.ts';
import { int, list, text } from '../../../runtime/record.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { albumWidgets, albumWidgetTypes, GlimCards, type OwnedWidget } from '../glim-cards/api.ts';

const log = logger('AlbumFeatureWidgets', Category.FEATURE);

interface IndicationPriority {
  readonly type: string;
  readonly priority: number;
}
const Priorities = { priorities: list({ type: text, priority: int }) };
/** By collection, as the operators have set them last. */
const priorities = perSession(() => new Map<number, readonly IndicationPriority[]>());
export const getPriorities = (host: Host, collectionId: number): readonly IndicationPriority[] =>
  host.get(priorities).get(collectionId) ?? [];
/** Without an answer, the order stays as it was. */
export async function loadPriorities(host: Host, collectionId: number): Promise<void> {
  const asset = await host.attempt(host.ask(dynamicAsset(`album_indications_${collectionId}`)));
  const found = asset?.object('priorities_override', Priorities);
  if (found) host.get(priorities).set(collectionId, found.priorities);
}

interface Shown {
  readonly id: string;
  readonly widget: OwnedWidget;
  readonly waiting: number;
}
/** Greater numbers come first; those that the operators don't name keep our own order behind them. */
export const inOrder = <T extends { readonly id: string }>(shown: readonly T[], order: readonly IndicationPriority[]): T[] => {
  const own = (id: string) => (albumWidgetTypes as readonly string[]).indexOf(id);
  const rank = (id: string) => order.find(({ type }) => type === id)?.priority ?? -Infinity;
  return shown.toSorted((a, b) => (rank(a.id) === rank(b.id) ? own(a.id) - own(b.id) : rank(b.id) > rank(a.id) ? 1 : -1));
};

const Panel = sceneView('Heroes/Gallery/Widgets/sceneFeaturesPanel.object', { widgets: holder('albumWidgets') });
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
    { stepIndex: 1, text: words(host, 'gallery_packs_1'), finger: 'contentHolder' },
    { stepIndex: 2, text: words(host, 'gallery_packs_2') },
  ]);

/** What waits for the player; the most urgent of it is what `featuresPanel` answers. */
export async function featuresPanel(host: Host, into: SceneNode, collectionId: number): Promise<Observable<OwnedWidget | undefined>> {
  const urgent = new Observable<OwnedWidget | undefined>(undefined);
  const view = await build(host, Panel, into);
  const items = rows(
    host,
    view.widgets,
    ({ id }: Shown) => (id === 'CARD_PACKS' ? PackContent : WidgetItem),
    (item, { widget, waiting }: Shown) => {
      item.icon.picture = widget.picture;
      showBadge(item.badge, waiting);
    },
  );
  const load = async (widget: OwnedWidget): Promise<Shown | []> => {
    try {
      const waiting = await host.wait(Promise.resolve(widget.waiting(widget.owner)));
      return waiting === undefined ? [] : { id: widget.type, widget, waiting };
    } catch (error) {
      if (host.ended) throw error;
      log.error('Initialize widgets in panel error', error);
      return [];
    }
  };
  const show = latest(host, async (me) => {
    const all = (await me.wait(Promise.all(me.get(albumWidgets).value.map(load)))).flat();
    const shown = inOrder(all, getPriorities(me, collectionId));
    items.show(shown);
    urgent.value = shown.find(({ waiting }) => waiting > 0)?.widget;
    return shown;
  });
  host.on(items.tapped, async ([, { widget }]) => {
    const me = guestOf(host, widget.owner);
    await widget.open(me);
    me.end();
    await show();
  });
  host.on(GlimCards.cardsChanged, show);
  host.get(albumWidgets).watch(host, () => host.start(show));
  host.start(async (me) => {
    await loadPriorities(me, collectionId);
    const shown = await show();
    if (shown?.some(({ id }) => id === 'CARD_PACKS')) await teachPacks(me);
  });
  return urgent;
}

const Indication = sceneView('Heroes/Gallery/Widgets/sceneIndication.object', {
  look: states('indication', 'appear'),
  picture: picture('indicationHolder', 'fit'),
});
/** One at a time stands on the album: a new one takes the place of the last. */
export function singleIndication(host: Host, into: SceneNode, urgent: Observable<OwnedWidget | undefined>): void {
  let current: Host | undefined;
  const show = latest(host, async (me, widget: OwnedWidget) => {
    const place = (current = host.child());
    const view = await me.wait(build(place, Indication, into));
    view.picture.picture = widget.picture;
    view.look.state = 'appear';
  });
  urgent.watch(host, (widget) => {
    current?.end();
    if (widget) host.start(() => show(widget));
  });
}
