import type { SceneNode } from '../../engine/nodes/node.ts';
import { build, holder, IUIFactory, label, type SceneView, sceneView, states, type View } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import type { Source } from '../../runtime/signal.ts';
import { type Benefit, isUpgraded, type SaleCombination } from '../pages/benefits.ts';
import { rewardPicture, showReward } from '../rewards/icons.ts';
import { getData, hasAmount } from '../rewards/sku.ts';
import {
  type BenefitLook,
  type BenefitViewKind,
  giftStates,
  iconStates,
  iconStatesOf,
  rarenessState,
  rarenessStates,
  sizedStates,
  skuHandlerStates,
  textLookOf,
  textLooks,
} from './icon-states.ts';
import { amountText, benefitTexts, wasAmount } from './texts.ts';

const log = logger('PaymentPageBenefits', Category.PAYMENTS);

/** Of a `saleBadge` in any scene. */
export const saleParts = {
  saleBadge: states('saleBadge', 'NONE', 'DISCOUNT', 'COUPON', 'DISCOUNT_AND_COUPON'),
  percent: label('txtPercent'),
};
const parts = {
  ...saleParts,
  benefitsContainer: states('benefitsContainer', ...iconStates),
  benefitsContainerDiscount: states('benefitsContainerDiscount', ...sizedStates),
  giftContainer: states('giftContainer', ...giftStates),
  packageInfo: states('packageInfo', ...rarenessStates),
  rareness: label('txtRareness'),
  icon: holder('skuHandlerIcon'),
  iconAmount: label('txtAmountCommon'),
  amount: label('txtAmount'),
  was: label('txtWas'),
  line0: label('txtLine0'),
};
const largeParts = {
  ...parts,
  textLook: states('benefitTexts', ...textLooks),
  largeAmount: label('txtAmountLargeNewBb'),
  smallAmount: label('txtAmountSmallNewBb'),
  largeWas: label('txtWasNewBb'),
  wrappedLine0: label('txtLine0Wrapped'),
};
const scenes = {
  large: sceneView('PaymentPageBenefits/sceneLargeBenefit.object', largeParts),
  small: sceneView('PaymentPageBenefits/sceneSmallBenefit.object', parts),
  left: sceneView('SideBenefits/sceneLeftSideBenefit.object', parts),
  right: sceneView('SideBenefits/sceneRightSideBenefit.object', parts),
};
type BenefitView = View<typeof parts>;

export function showSale(view: View<typeof saleParts>, sale: SaleCombination, benefit: Benefit | undefined): void {
  const percent = benefit?.totalDiscountPercentage ?? 0;
  view.saleBadge.state = sale;
  view.percent.text = percent > 0 ? `+${percent}%` : '%';
}

/** Whether the view has a state of its own for the item. */
function trySetIconState(view: BenefitView, kind: BenefitViewKind, benefit: Benefit, look: BenefitLook): boolean {
  if (!benefit.skuId || benefit.skuId === SkuId.UNKNOWN) {
    log.warn('Unable to apply benefit icon state: empty SKU supplied');
    return false;
  }
  const found = iconStatesOf(kind, benefit, look);
  if (found?.length === 0) {
    const name = Object.entries(SkuId).find(([, id]) => id === benefit.skuId)?.[0] ?? 'UNKNOWN';
    log.warn(
      `Unable to apply icon state for SKU ID ${name}: no action found. View type: ${look.viewType ?? 'COMPACT'}. Size: ${look.size ?? 'SMALL'}`,
    );
  }
  for (const [node, state] of found ?? []) view[node].state = state;
  return Boolean(found?.length);
}

interface BenefitShowing extends BenefitLook {
  /** The badge that it may wear. */
  readonly sale?: SaleCombination;
  /** Until this fires there is no badge, and the amount is that before the sale. */
  readonly showSaleUpon?: Source<unknown>;
}

const withoutSale = (benefit: Benefit): Benefit => ({
  ...benefit,
  amount: wasAmount(benefit) ?? benefit.amount,
  isDiscountOrCouponApplied: false,
});

/** Adds a view of one benefit to a node: its icon, amounts, description and badge. */
export async function showBenefit(
  host: Host,
  into: SceneNode,
  kind: BenefitViewKind,
  benefit: Benefit,
  showing: BenefitShowing = {},
): Promise<BenefitView> {
  const { viewType = 'COMPACT', sale = 'NONE', showSaleUpon } = showing;
  const large = kind === 'large' ? await build(host, scenes.large, into) : undefined;
  const view: BenefitView = large ?? (await build(host, scenes[kind as Exclude<BenefitViewKind, 'large'>], into));
  const cards = getData(benefit, 'cards')?.package;
  // An amount alone says nothing.
  if (!trySetIconState(view, kind, benefit, showing)) {
    await showReward(host, { icon: view.icon }, benefit);
    view.benefitsContainer.state = skuHandlerStates[hasAmount(benefit) || getData(benefit, 'duration') ? 'countable' : 'uncountable'];
  }
  const writeAmounts = (shown: Benefit) => {
    const [texts, was] = [benefitTexts(host, shown, viewType), wasAmount(shown)];
    view.iconAmount.text = texts.iconAmount || (kind === 'large' ? '' : texts.amount);
    view.amount.text = texts.amount;
    view.line0.text = texts.line0;
    view.benefitsContainerDiscount.visible = was !== undefined;
    view.was.text = was === undefined ? '' : amountText(was, viewType);
    if (!large) return;
    // Things that are counted say all in one line, which is then the large one.
    const [amount, line0] = texts.amount ? [texts.amount, texts.line0] : [texts.line0, ''];
    if (!texts.amount) view.iconAmount.text = '';
    view.amount.text = large.largeAmount.text = large.smallAmount.text = amount;
    large.largeWas.text = view.was.text;
    view.line0.text = large.wrappedLine0.text = line0;
  };
  if (large) large.textLook.state = textLookOf(showing);
  if (cards) {
    view.rareness.text = String(cards.Rareness);
    view.packageInfo.state = rarenessState(kind, viewType, isUpgraded(benefit));
  }
  const showAll = () => {
    writeAmounts(benefit);
    showSale(view, sale, benefit);
  };
  if (!showSaleUpon || sale === 'NONE') showAll();
  else {
    writeAmounts(withoutSale(benefit));
    host.start(async (me) => (await me.next(showSaleUpon), showAll()));
  }
  return view;
}

async function loaded(host: Host, views: readonly SceneView[], benefits: readonly Benefit[] = []): Promise<boolean> {
  try {
    const roots = views.map(async (view) => host.own(await host.get(IUIFactory).create(view)));
    await host.wait(Promise.all([...roots, ...benefits.map((benefit) => rewardPicture(host, benefit))]));
    return true;
  } catch (error) {
    if (host.ended) throw error;
    host.report(error);
    return false;
  }
}
/** What they fetch stays at hand while the host lives. */
export const loadBenefitResources = (host: Host, benefits: readonly Benefit[]) => loaded(host, [scenes.small], benefits);
export const loadSideBenefitResources = (host: Host) => loaded(host, [scenes.right]);
