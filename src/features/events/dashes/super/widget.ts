import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { hasFlag } from '../../../../framework/feature.ts';
import { holdNotices } from '../../../../framework/screen/hold-notices.ts';
import { tooltip } from '../../../../framework/toolkit/tooltip.ts';
import { build, holder, label, sceneView, states, type ViewOf } from '../../../../framework/views/view.ts';
import { widgetAnchor } from '../../../../framework/widgets/tile.ts';
import { showFeatureWidget, type WidgetState } from '../../../../framework/widgets/widget.ts';
import { at } from '../../../../runtime/clock.ts';
import type { Host } from '../../../../runtime/host.ts';
import { Observable } from '../../../../runtime/observable.ts';
import { words } from '../../../../runtime/words.ts';
import { skusInBundle } from '../../../../store/bundles/api.ts';
import { showReward, type Sku } from '../../../../store/rewards/api.ts';
import { buyButtonParts, showOptionPrice } from '../../../../store/selling/api.ts';
import { collectSync } from '../api.ts';
import { openArena } from '../arena.ts';
import { shownMissions } from '../challenges/missions.ts';
import { progressState, SUPER_MISSION_ID } from '../in-machine/widgets.ts';
import { bundlesFeature } from '../server.ts';
import { blazing } from '../theme.ts';
import { extraTimePage, extraTimeText, purchaseStageExtraTime, sharpDasher } from './booster.ts';
import {
  isSharpDasherActive,
  isStageBoosterTimesUp,
  nextTurn,
  type SharpDasherState,
  STAGE_EXPIRATION_THRESHOLD_MS,
  stageIndexOf,
} from './sharp-dasher.ts';

const Icon = sceneView('DashesFacelift/WidgetCustomView/sceneSharpDasherIcon.object', {
  stage: states('stageIcon', 'Stage0', 'Stage1', 'Stage2', 'Stage3'),
  multiplier: holder('stageMultiplier'),
  multiplierText: label('stageMultiplierTxt'),
});
const BonusTip = sceneView('DashesFacelift/WidgetCustomView/sceneWidgetCustomTooltipWithBonus.object', {
  bonus: holder('bonusRewardItemHolder'),
});
const ExtraTimeTip = sceneView('DashesFacelift/WidgetCustomView/sceneExtraTimeTooltip.object', {
  ...buyButtonParts,
  offer: label('offerTxt'),
});
const name = { type: 'DASHES', mission: SUPER_MISSION_ID } as const;
const TIP_MS = 8000;

/** Without a running stage there is no multiplier to tell. */
function updateWidgetIcon(view: ViewOf<typeof Icon>, state: SharpDasherState): void {
  const { stageLevel, stageMultiplier } = state;
  const stage = stageLevel > 0 ? stageIndexOf(state, stageLevel) + 1 : 0;
  view.stage.state = `Stage${Math.min(stage, 3) as 0 | 1 | 2 | 3}`;
  view.multiplier.visible = stageLevel > 0 && stageMultiplier > 0;
  view.multiplierText.text = `×${stageMultiplier}`;
}

/** The stage of the booster; a new one is shown when its celebration is over. */
async function icon(host: Host, into: SceneNode): Promise<void> {
  const [view, collected, booster] = [await build(host, Icon, into), collectSync(host), host.get(sharpDasher)];
  if (booster.isKnown && booster.value) updateWidgetIcon(view, booster.value);
  host.on(booster.changed, async () => {
    await collected(host);
    if (booster.value) updateWidgetIcon(view, booster.value);
  });
}

/** What a new stage adds to the rewards. */
async function showBonus(host: Host, bundleId: number): Promise<void> {
  const [sku]: readonly Sku[] = bundleId > 0 ? await skusInBundle(host, String(bundleId), bundlesFeature) : [];
  const anchor = widgetAnchor(host, name);
  if (sku && anchor) await tooltip(host, anchor, BonusTip, (view, me) => showReward(me, { icon: view.bonus }, sku), TIP_MS);
}

/** Sells more time for the stage, beside the widget. Answers whether there is some for sale. */
export async function sellExtraTime(host: Host): Promise<boolean> {
  const [page, anchor] = [await extraTimePage(host), widgetAnchor(host, name)];
  if (!page || !anchor) return false;
  const fill = async (view: ViewOf<typeof ExtraTimeTip>, me: Host) => {
    await showOptionPrice(me, view, page.firstOption, (now) => void (view.offer.text = extraTimeText(me, now)));
    // The touch that buys also closes the tip.
    me.on(
      view.buy.tapped,
      () => void host.start((one) => purchaseStageExtraTime(one, page, 'SHARP_DASHER_EXTRA_TIMER_FROM_MACHINE_WIDGET')),
    );
  };
  await tooltip(host, anchor, ExtraTimeTip, fill, TIP_MS);
  return true;
}

/** The super dash beside the reels, with the stage of its booster. Either may come first, and the other never. */
export function superWidget(host: Host): void {
  if (!hasFlag(host, 'superDash')) return;
  const booster = host.get(sharpDasher);
  const boosterNow = () => (booster.isKnown ? booster.value : undefined);
  const [missions, shown, collected] = [host.get(shownMissions), new Observable<WidgetState | false>(false), collectSync(host)];
  let turn: Host | undefined;
  const show = () => {
    const [mission, state] = [missions.value.SUPER, boosterNow()];
    turn?.end();
    turn = host.child();
    // The server says nothing new when a stage or the booster ends.
    if (state && Number.isFinite(nextTurn(state))) turn.on(at(nextTurn(state)), show);
    const until = state && isSharpDasherActive(state) ? state.stageExpiration : undefined;
    const urgentMs = STAGE_EXPIRATION_THRESHOLD_MS;
    const sellsTime = state !== undefined && isStageBoosterTimesUp(state);
    const timesUp = sellsTime && { status: words(host, 'dashes_timesUp'), action: words(host, 'dashes_moreTime') };
    shown.value = mission || until || sellsTime ? { ...(mission && progressState(mission)), until, urgentMs, ...timesUp } : false;
  };
  missions.watch(host, show);
  let level = booster.isKnown ? (booster.value?.stageLevel ?? 0) : undefined;
  host.on(booster.changed, async (now) => {
    show();
    const before = level;
    level = now?.stageLevel ?? 0;
    await collected(host);
    if (now && before !== undefined && level > before) await showBonus(host, now.stages.find((one) => one.level === level)?.bundleId ?? 0);
  });
  const open = async (place: Host) => {
    const state = boosterNow();
    if (!state || !isStageBoosterTimesUp(state)) return openArena(place, 'SHARP_DASHER');
    holdNotices(place); // no bubble comes beside the offer
    return (await sellExtraTime(place)) || openArena(place, 'SHARP_DASHER');
  };
  showFeatureWidget(host, { ...name, title: 'dashes_title', logo: icon, theme: blazing, open }, shown);
}
