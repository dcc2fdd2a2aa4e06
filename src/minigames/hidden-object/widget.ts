/** The feature beside the reels: its tile, the panel that opens from it, and what spins bring. */

import type { SceneNode } from '../../engine/nodes/node.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { tooltip } from '../../framework/toolkit/tooltip.ts';
import { bindImage } from '../../framework/views/dynamic-art.ts';
import { build, button, counted, holder, label, progress, sceneView, states } from '../../framework/views/view.ts';
import { widgetAnchor, widgetAskForFocus } from '../../framework/widgets/tile.ts';
import { showFeatureWidget, type WidgetState } from '../../framework/widgets/widget.ts';
import { leftPanel } from '../../machine/left-side-bar/api.ts';
import { isSidePanelActive } from '../../machine/side-panel/api.ts';
import { clock, countdown, roughTime } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { mapped, Observable } from '../../runtime/observable.ts';
import { logEvent } from '../../runtime/server.ts';
import { move } from '../../runtime/steps.ts';
import { inTurn, latest } from '../../runtime/turns.ts';
import { words } from '../../runtime/words.ts';
import { HiddenObject } from './api.ts';
import { type BetState, followBet, shownProgress } from './beside.ts';
import { playMiniGame } from './game.ts';
import { pictureOf, study } from './look.ts';
import { areAllCollected, foundItemsAmount, newItems } from './model.ts';
import { inMachine, machinePanel } from './panel.ts';
import type { MachineProgress } from './server.ts';
import { isEmpty, machineProgress, whileFeatureRuns } from './service.ts';

const Icon = sceneView('HO/FeatureWidget/sceneFeatureIcon.object', { icon: holder('IconSizeFitter') });
const ProgressIcon = sceneView('HO/FeatureWidget/sceneFeatureProgressIcon.object', { icon: holder('IconSizeFitter') });
const NewItem = sceneView('HO/FeatureWidget/Tooltip/sceneIconTooltip.object', { icon: holder('iconHolder'), isNew: holder('newBadge') });

const Tile = sceneView('HO/Widget/sceneHOWidget@.object', {
  open: button('widgetBtn'),
  look: states('hOProgress', 'active', 'complete'),
  bar: progress('widgetBar'),
  counter: label('widgetCounterTxt'),
  betIndicator: states('betIndicator', 'show'),
  hint: counted(button('hintBtn')),
  hintLook: states('hintBtnStates', 'up', 'dis'),
  hints: label('hintsTxt'),
  time: label('widgetTimeTxt'),
  play: counted(button('playBtn')),
});

/** Milliseconds: whoever changes the bet again and again is not called each time. */
const quietMs = 3000;
/** Answers whether the indicator may call the player now. */
export function attention(): (now: number) => boolean {
  let last = -Infinity;
  return (now) => {
    const isQuiet = now - last >= quietMs;
    last = now;
    return isQuiet;
  };
}

/** In the list beside the reels, where players don't have the newer panel yet. */
const widgetTile =
  (open: (host: Host) => unknown, endsAt: number) =>
  async (host: Host, into: SceneNode): Promise<void> => {
    const view = await build(host, Tile, into);
    const mayCall = attention();
    const fillTo = latest(host, (me, value: number) => me.animate(move(view.bar, { value }, 1000)));
    let isFirst = true;
    host.get(shownProgress).watch(host, (now) => {
      if (isEmpty(now)) return;
      const [collected, all] = [foundItemsAmount(now.toCollectItems), now.toCollectItems.length];
      view.counter.text = `${collected}/${all}`;
      view.hints.text = String(now.hints);
      if (isFirst) view.bar.value = collected / all;
      else host.start(() => fillTo(collected / all));
      isFirst = false;
      view.look.state = areAllCollected(now.toCollectItems) ? 'complete' : 'active';
      view.play.visible = areAllCollected(now.toCollectItems);
    });
    countdown(host, { to: () => endsAt, tick: (left) => (view.time.text = roughTime(left, true)) });
    const showBet = ({ isEligible, isNews }: BetState) => {
      if (!isEligible || !isNews || !mayCall(clock.now())) return;
      view.betIndicator.state = 'show';
      host.get(widgetAskForFocus).emit({ widget: 'HIDDEN_OBJECT' });
    };
    host.start(() => followBet(host, showBet));
    host.on(view.open.tapped, () => open(host));
    host.on(view.play.tapped, () => open(host));
    host.on(view.hint.tapped, async () => {
      view.hintLook.state = 'dis';
      logEvent(host, 'HIDDEN_OBJECT_WIDGET_HINT_CLICKED', {});
      await host.ask(HiddenObject.sellHints, { transactionSourceType: 'HIDDEN_OBJECT_OFFER_WIDGET', showImmediately: true });
      view.hintLook.state = 'up';
    });
  };

function stateOf(host: Host, progress: MachineProgress | undefined, until: number): WidgetState | false {
  if (isEmpty(progress)) return false;
  const items = progress.toCollectItems;
  if (areAllCollected(items)) return { action: words(host, 'hiddenObject_play'), until, frame: 'shining' };
  return { progress: foundItemsAmount(items) / items.length, counter: `${foundItemsAmount(items)}/${items.length}`, until };
}

/** Shows what a spin has brought. The last thing of the set leads to the picture. */
function showCollected(host: Host): void {
  const shown = host.get(shownProgress);
  let before = shown.value?.toCollectItems ?? [];
  const present = inTurn(host, async (me, id: string) => {
    const anchor = widgetAnchor(me, 'HIDDEN_OBJECT');
    if (!anchor) return;
    const fill = async (view: { icon: SceneNode; isNew: SceneNode }) => {
      view.isNew.visible = true;
      await bindImage(me, pictureOf(id), view.icon);
    };
    await tooltip(me, anchor, NewItem, fill, 1500, false);
    await me.delay(500);
  });
  const follow = inTurn(host, async (me, added: MachineProgress['toCollectItems']) => {
    for (const { id } of added) await present(id);
    if (areAllCollected(shown.value?.toCollectItems ?? [])) await interrupt(me, { rank: 'reward', in: ['GAME'] }, playMiniGame);
  });
  host.on(shown.changed, (now) => {
    if (isEmpty(now)) return;
    const added = [...newItems(before, now.toCollectItems)];
    before = now.toCollectItems;
    if (added.length > 0) host.start(() => follow(added));
  });
}

/** With the whole set, the tile promises the picture: it opens above the panel. */
async function panelOrPicture(host: Host, into: SceneNode): Promise<void> {
  if (areAllCollected(host.get(shownProgress).value?.toCollectItems ?? [])) host.start((me) => playMiniGame(inMachine(me)));
  await machinePanel(host, into);
}

export const besideReels = (visit: Host): Promise<void> =>
  whileFeatureRuns(visit, async (host, endsAt) => {
    await host.wait(host.get(machineProgress).refresh());
    const shown = host.get(shownProgress);
    showCollected(host);
    const hasPanel = isSidePanelActive(host);
    const open = (me: Host) => playMiniGame(me);
    const state = new Observable<WidgetState | false>(false);
    shown.watch(host, (progress) => void (state.value = stateOf(host, progress, endsAt)));
    showFeatureWidget(
      host,
      {
        type: 'HIDDEN_OBJECT',
        title: 'hiddenObject_title',
        logo: (me, into) => build(me, Icon, into),
        token: (me, into) => build(me, ProgressIcon, into),
        theme: study,
        open,
        ...(hasPanel ? { expanded: panelOrPicture } : { tile: widgetTile(open, endsAt) }),
      },
      state,
    );
    if (hasPanel) return;
    // Players without the side panel have the feature's own in their older side bar.
    const isOpen = () => mapped(shown, (progress) => !isEmpty(progress));
    leftPanel({ type: 'HIDDEN_OBJECTS', icon: 'HO/lens', isOpen, content: machinePanel })(host);
  });
