import { hasFlag } from '../../../../framework/feature.ts';
import { busy } from '../../../../framework/popups/busy.ts';
import { GenericPopup } from '../../../../framework/popups/generic.ts';
import { bindImage } from '../../../../framework/views/dynamic-art.ts';
import { showTimer, timerParts } from '../../../../framework/views/kit-views.ts';
import { button, counted, holder, label, states, type View } from '../../../../framework/views/view.ts';
import { at, countdown, timeText } from '../../../../runtime/clock.ts';
import { days } from '../../../../runtime/durations.ts';
import type { Host } from '../../../../runtime/host.ts';
import { num } from '../../../../runtime/record.ts';
import { saved } from '../../../../runtime/settings.ts';
import { words } from '../../../../runtime/words.ts';
import { getDecoratedBundlesWithCache, skusInBundle } from '../../../../store/bundles/api.ts';
import type { PaymentPage } from '../../../../store/pages/api.ts';
import { showReward } from '../../../../store/rewards/api.ts';
import { buyButtonParts, showOptionPrice } from '../../../../store/selling/api.ts';
import { challengeDescription } from '../../../progression/challenge-rules/api.ts';
import { Dashes } from '../api.ts';
import { bundlesFeature } from '../server.ts';
import { extraTimePage, extraTimeText, hasEnded, removeExpiredState } from './booster.ts';
import { SuperDashServer } from './server.ts';
import { boosterEnd, nextStageBundleId, type SharpDasherState, STAGE_EXPIRATION_THRESHOLD_MS, stageIndexOf } from './sharp-dasher.ts';
import { changeSuperDash, superDashEnd, type SuperDashInfo } from './super-dash.ts';

export const superParts = {
  ...timerParts,
  ...buyButtonParts,
  change: counted(button('changeBtn')),
  whole: holder('superDashCard'),
  sharpDasher: states('sharpDasherPanel', 'OpenPanel', 'ColapsePanel'),
  ground: states('sharpDasherBg', 'OpenBg', 'ColapseBg'),
  logoHolder: states('logoAnims', 'OpenLogoAnim', 'ColapseLogoAmin'),
  logo: states('sharpDasherLogoStates', 'static', 'dynamic'),
  dynamicLogo: holder('sharpDasherLogo'),
  indicator: states(
    'multiplierIndicator',
    'hiddenIndicator',
    'HideIndicator',
    'ShowIndicator',
    'StaticIndicator',
    'UpdateIndicator',
    'ColapseIndicator',
    'ColapseIndicatorWithoutMult',
  ),
  idle: states('indicatorMultiplier', 'IdleAnim1', 'IdleAnim2', 'IdleAnim3'),
  multiplier: label('dashPointsMultiplierTxt'),
  stages: states(
    'multiplierProgress',
    'StaticFirstMult',
    'StaticSecondMult',
    'StaticThirdMult',
    'TransitionToFirstMult',
    'TransitionToSecondMult',
    'TransitionToThirdMult',
  ),
  stageTimer: states('stageTimer', 'calm', 'urgent'),
  stageTime: label('stageTimeTxt'),
  next: holder('nextStage'),
  nextSku: holder('bannerSku'),
  extraTime: holder('extraTime'),
  offer: label('offerTxt'),
};
type SuperView = View<typeof superParts>;

/** For which stage the player has seen the offer of more time. */
const Shown = saved({ SharpDasherExtraTimeShownFor: num });

interface SuperDashCard {
  readonly info: SuperDashInfo;
  readonly booster: SharpDasherState | undefined;
  readonly isActive: boolean;
  /** The stage in which the player has last seen the booster: 0 without one, nothing before they have looked. */
  readonly seenLevel: number | undefined;
  readonly change: () => void;
  readonly buyTime: (page: PaymentPage) => void;
  /** Once for each visit. */
  readonly scrollToEnd: () => void;
}

export const ONE_DAY_IN_MS = days(1);
const COLLAPSE_ANIMATION_DURATION = 500;
const [DELAY_BEFORE_BOOSTER_MULTIPLIER_CHANGE, BOOSTER_MULTIPLIER_ANIMATION_DURATION] = [200, 900];

const times = (multiplier: number) => (multiplier ? `×${multiplier}` : '');

/** The time of a super dash is told on its last day only. */
function setupTimer(host: Host, view: View<typeof timerParts>, info: SuperDashInfo): void {
  const end = superDashEnd(info);
  showTimer(host, view, end);
  if (!view.timer.visible) return;
  view.timer.visible = false;
  host.on(at(end - ONE_DAY_IN_MS), () => void (view.timer.visible = true));
}

export async function changeDash(host: Host): Promise<void> {
  const other = await busy(host, (me) => me.ask(SuperDashServer.changeOption));
  if (!other) return;
  const text = challengeDescription(host, other) ?? '';
  const answer = await host.show(GenericPopup, {
    title: words(host, 'dashes_super'),
    lines: [words(host, 'dashes_changeTo', text)],
    buttons: [words(host, 'dashes_keep'), words(host, 'dashes_change')],
  });
  if (answer === 'SECOND_BUTTON') await busy(host, (me) => me.ask(changeSuperDash));
}

const levels = ['First', 'Second', 'Third'] as const;
/** Stages run from 1 to 3. One that has been seen before stands still. */
async function setMultiplierLevel(host: Host, view: SuperView, stage: 1 | 2 | 3, text: string, isStatic: boolean): Promise<void> {
  const name = levels[stage - 1]!;
  view.stages.state = isStatic ? `Static${name}Mult` : `TransitionTo${name}Mult`;
  if (stage === 1 || isStatic) view.multiplier.text = text;
  view.indicator.state = isStatic ? 'StaticIndicator' : stage === 1 ? 'ShowIndicator' : 'UpdateIndicator';
  if (stage === 1 || !isStatic) await host.delay(DELAY_BEFORE_BOOSTER_MULTIPLIER_CHANGE);
  view.multiplier.text = text;
  view.idle.state = `IdleAnim${stage}`;
  await host.delay(BOOSTER_MULTIPLIER_ANIMATION_DURATION - DELAY_BEFORE_BOOSTER_MULTIPLIER_CHANGE);
  view.indicator.state = 'StaticIndicator';
}

/** What each stage adds, and in the middle what the next one does. A stage whose bundle has not come shows nothing. */
async function showStageSkus(host: Host, view: SuperView, state: SharpDasherState): Promise<void> {
  const { stages, multipliers } = state;
  const ids = stages.flatMap(({ bundleId }) => (bundleId > 0 ? String(bundleId) : []));
  const next = nextStageBundleId(state);
  const [bundles, [banner]] = await Promise.all([
    getDecoratedBundlesWithCache(host, ids, bundlesFeature),
    next ? skusInBundle(host, String(next), bundlesFeature) : [],
  ]);
  await Promise.all([
    banner && showReward(host, { icon: view.nextSku }, banner),
    ...stages.map(async ({ bundleId }, i) => {
      const [icon, text] = [view.sharpDasher.find(`stageSku${i + 1}`), view.sharpDasher.find(`stageMultiplier${i + 1}`)];
      if (text) Object.assign(text, { text: times(multipliers[i] ?? 0) });
      const sku = bundles.find(({ id }) => id === String(bundleId))?.allSkuUnits[0];
      if (icon) icon.visible = sku !== undefined;
      if (icon && sku) await showReward(host, { icon }, sku);
    }),
  ]);
  view.next.visible = banner !== undefined;
}

const moveMission = (view: SuperView, state: 'ToStart' | 'ColapseMissionAnim') =>
  void Object.assign(view.whole.find('missionTxt') ?? {}, { state });
const stageMark = (view: SuperView, stage: number) => view.sharpDasher.find(`stage${stage}`);
/** One that has ended may have folded it away before. */
function unfold(view: SuperView): void {
  view.sharpDasher.visible = true;
  view.sharpDasher.state = 'OpenPanel';
  view.ground.state = 'OpenBg';
  view.logoHolder.state = 'OpenLogoAnim';
  for (const stage of [1, 2, 3]) Object.assign(stageMark(view, stage) ?? {}, { state: 'Open' });
}

/** The booster is over: its panel folds away once. */
async function collapse(host: Host, view: SuperView, stage: number): Promise<void> {
  const hadMultiplier = view.indicator.state !== 'hiddenIndicator';
  view.ground.state = 'ColapseBg';
  view.sharpDasher.state = 'ColapsePanel';
  Object.assign(stageMark(view, stage) ?? {}, { state: 'Colapse' });
  view.logoHolder.state = 'ColapseLogoAmin';
  moveMission(view, 'ColapseMissionAnim');
  view.indicator.state = hadMultiplier ? 'ColapseIndicator' : 'ColapseIndicatorWithoutMult';
  await host.delay(COLLAPSE_ANIMATION_DURATION);
  host.publish(Dashes.boosterCollapsed);
  removeExpiredState(host);
}

/** Near its end, and for a while after it, more time can be bought for a stage. */
async function offerExtraTime(host: Host, view: SuperView, { booster, buyTime, scrollToEnd }: SuperDashCard): Promise<void> {
  const page = await extraTimePage(host);
  if (!page) return;
  await showOptionPrice(host, view, page.firstOption, (now) => void (view.offer.text = extraTimeText(host, now)));
  view.extraTime.visible = true;
  host.get(Shown).SharpDasherExtraTimeShownFor = booster?.stageExpiration ?? 0;
  scrollToEnd();
  host.on(view.buy.tapped, () => buyTime(page));
}

/** Fills the panel beside the super dash. */
async function showBooster(host: Host, view: SuperView, state: SharpDasherState, card: SuperDashCard): Promise<void> {
  const { seenLevel } = card;
  const stage = (stageIndexOf(state, state.stageLevel) + 1) as 1 | 2 | 3;
  unfold(view);
  view.timer.visible = false; // the booster has one of its own
  if (hasEnded(state)) return collapse(host, view, stage);
  card.scrollToEnd();
  host.on(at(boosterEnd(state)), () => collapse(host, view, stage));
  countdown(host, {
    to: () => state.stageExpiration,
    tick(left) {
      view.stageTime.text = left > 0 ? timeText(left) : words(host, 'dashes_timesUp');
      view.stageTimer.state = left < STAGE_EXPIRATION_THRESHOLD_MS ? 'urgent' : 'calm';
    },
  });
  host.on(at(state.stageExpiration - STAGE_EXPIRATION_THRESHOLD_MS), () => offerExtraTime(host, view, card));
  if (seenLevel !== undefined && seenLevel > state.stageLevel) {
    // A new booster begins at its first stage.
    view.indicator.state = 'HideIndicator';
    await host.delay(DELAY_BEFORE_BOOSTER_MULTIPLIER_CHANGE);
    moveMission(view, 'ToStart');
  }
  const { assetId } = state;
  view.logo.state = assetId && (await bindImage(host, { assetId, assetName: 'logo' }, view.dynamicLogo)) ? 'dynamic' : 'static';
  await Promise.all([
    showStageSkus(host, view, state),
    setMultiplierLevel(host, view, stage, times(state.stageMultiplier), seenLevel === undefined || seenLevel === state.stageLevel),
  ]);
}

/** What the super dash has beside its mission. */
export async function showSuperDash(host: Host, view: SuperView, card: SuperDashCard): Promise<void> {
  const { info, booster, isActive, change } = card;
  view.change.visible = isActive && info.canChange && hasFlag(host, 'changeSuperDash');
  host.on(view.change.tapped, change);
  view.sharpDasher.visible = view.extraTime.visible = false;
  if (isActive) setupTimer(host, view, info);
  if (booster) await showBooster(host, view, booster, card);
}
