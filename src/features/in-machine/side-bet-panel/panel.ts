/*
 * Keeps the bound features in a list per session and shows them in the machine as a column of
 * indicators. A change of the list sorts the features by the bet panel's settings and shows the
 * rows again; a change of the bet opens the panel for a set time. The view only reads the list,
 * which is filled from outside.
 */
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, holder, sceneView, states } from '../../../framework/views/view.ts';
import { guestOf } from '../../../framework/widgets/widget.ts';
import { betPanelSettings, orderOf } from '../../../machine/above-bet-panel/api.ts';
import { Machines } from '../../../machine/api.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { OwnedList } from '../../../runtime/observable.ts';
import { latest } from '../../../runtime/turns.ts';
import type { SideBetFeature } from './api.ts';

export const sideBets = perSession(() => new OwnedList<SideBetFeature & { readonly owner: Host }>());

const PanelView = sceneView('MachineSidePanel/BetIndicator/sceneBetIndicators.object', {
  panel: states('betIndicators', 'open', 'closed'),
  indicators: holder('indicators'),
});
const IndicatorView = sceneView('MachineSidePanel/BetIndicator/sceneBetIndicator.object', { content: holder('indicatorContent') });
const BetIndicatorDividerView = sceneView('MachineSidePanel/BetIndicator/sceneHorizonDeviderElement.object', {
  content: holder('indicatorContent'),
});

interface Item {
  /**
   * A feature's own object serves as its id, a divider has a text such as 'divider 1'.
   */
  readonly id: unknown;
  readonly feature?: SideBetFeature & { readonly owner: Host };
}

/** Rises beside the bet whenever that changes, and tells what the new one brings. */
export async function betIndicators(host: Host, into: SceneNode): Promise<void> {
  const settings = await host.ask(betPanelSettings);
  const view = await build(host, PanelView, into);
  const list = rows(
    host,
    view.indicators,
    ({ feature }: Item) => (feature ? IndicatorView : BetIndicatorDividerView),
    ({ content }, { feature }, me) => feature?.content(guestOf(me, feature.owner), content),
  );
  let isEmpty = true;
  host.get(sideBets).watch(host, (features) => {
    const place = ({ featureName }: SideBetFeature) => orderOf(settings, featureName);
    const ordered = features.toSorted((a, b) => place(a) - place(b));
    isEmpty = ordered.length === 0;
    // Dividers stand only between features: three features give five rows, with 'divider 1' and
    // 'divider 2' among them.
    list.show(ordered.flatMap((feature, i): Item[] => [...(i > 0 ? [{ id: `divider ${i}` }] : []), { id: feature, feature }]));
    // If the last feature leaves while the panel is open, it closes at once and doesn't wait for
    // its time to run out.
    if (isEmpty) view.panel.state = 'closed';
  });
  // Goes through latest so that, when bets change in quick succession, the timer of an earlier
  // change doesn't close the panel too early.
  const show = latest(host, async (me) => {
    if (isEmpty) return;
    view.panel.state = 'open';
    await me.delay(settings.onDemandAutoCloseTimeMs);
    view.panel.state = 'closed';
  });
  host.on(Machines.betChanged, () => void host.start(() => show()));
}
