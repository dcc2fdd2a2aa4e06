import type { SceneNode } from '../../engine/nodes/node.ts';
import { dressScrollBar, scrollBarViews } from '../../framework/views/scroll-bar.ts';
import { back, build, button, fetchAssets, holder, list, sceneView, scrollBar, states } from '../../framework/views/view.ts';
import { optionalAsset } from '../../runtime/assets/dynamic-assets.ts';
import { IBrowser } from '../../runtime/browser.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { PaymentPageType } from '../../runtime/server/kinds.ts';
import { move, play } from '../../runtime/steps.ts';
import type { Benefit } from '../pages/benefits.ts';
import { loadBenefitResources, loadSideBenefitResources, showBenefit } from './benefit.ts';
import { benefitRowParts, listBenefits } from './box.ts';
import { ExtraBenefits, type ExtraBenefitsRequest } from './events.ts';
import { isSideBenefit } from './side-benefits.ts';

const log = logger('ExtraBenefitsBox', Category.PAYMENTS);

const EXTRA_BENEFITS_BOX = 'ExtraBenefitsBoxVer2';
export const EXTRA_BENEFITS_DEFAULT = { startFadeCoefficient: 0, finishFadeCoefficient: 0.8, fadeInTime: 300, fadeOutTime: 200 };

/** So many are seen while it is folded. */
const folded = 3;
const counts = ['Four', 'Five', 'Six'] as const;

const Box = sceneView('ExtraBenefitsBoxVer2/sceneBenefitsBox.object', {
  box: states('benefitsBox', ...counts.flatMap((count) => [`Show${count}Items`, `Hide${count}Items`])),
  folded: states('folded', 'lines1', 'lines2', 'lines3'),
  first: list('benefits'),
  all: list('allBenefits'),
  scrollBar: scrollBar('scrollBar'),
  side: holder('sideBenefits'),
  stamps: holder('stampsHolder'),
  fade: button('fade'),
  more: button('btnMore'),
  close: button('btnClose'),
  moreInfo: button('btnMoreInfo'),
});
const scrollBarLook = scrollBarViews('ExtraBenefitsBoxVer2');
const Item = sceneView('ExtraBenefitsBoxVer2/sceneScrollItem.object', benefitRowParts);
const OnlyItem = sceneView('ExtraBenefitsBoxVer2/sceneOnlyItem.object', benefitRowParts);
const MoreInfoItem = sceneView('ExtraBenefitsBoxVer2/sceneMoreInfoItem.object', benefitRowParts);

/** What a box shows comes in several packages. A popup asks for them before it opens, or it would open half empty. */
export async function loadExtraBenefits(host: Host, { benefits, withSideBenefits, assetId }: ExtraBenefitsRequest) {
  const [hasBox, haveIcons, hasSide, texts] = await Promise.all([
    fetchAssets(host, EXTRA_BENEFITS_BOX),
    loadBenefitResources(host, benefits),
    Boolean(withSideBenefits) && loadSideBenefitResources(host),
    optionalAsset(host, assetId),
  ]);
  if (!hasBox) return undefined;
  if (!haveIcons) return void log.warn('Benefit resources failed to load');
  if (withSideBenefits && !hasSide) log.warn('Side benefit resources failed to load');
  return { hasSide, moreInfoLink: texts?.text('moreInfoLink') ?? '' };
}

/** The box in a node, while the host lives. More than three benefits unfold with a button. Answers whether it shows. */
export async function showExtraBenefits(host: Host, into: SceneNode, request: ExtraBenefitsRequest): Promise<boolean> {
  const resources = await loadExtraBenefits(host, request);
  if (!resources) {
    if (request.withStamps) host.publish(ExtraBenefits.stampsWanted, { ...request, holder: into });
    return false;
  }
  const { hasSide, moreInfoLink: link } = resources;
  const view = await build(host, Box, into);
  host.start(() => dressScrollBar(host, view.scrollBar, scrollBarLook));
  const isAside = (benefit: Benefit) => hasSide && isSideBenefit(benefit);
  const listed = request.benefits.filter((benefit) => !isAside(benefit));
  view.folded.state = listed.length > 2 ? 'lines3' : listed.length > 1 ? 'lines2' : 'lines1';
  listBenefits(host, view.first, listed.slice(0, folded), listed.length === 1 ? OnlyItem : Item);
  const openMoreInfo = () => host.get(IBrowser).browseUri(link);
  listBenefits(host, view.all, listed, Item, link ? { scene: MoreInfoItem, open: openMoreInfo } : undefined);
  for (const benefit of request.benefits.filter(isAside)) await showBenefit(host, view.side, 'right', benefit);
  if (request.withStamps) host.publish(ExtraBenefits.stampsWanted, { ...request, holder: view.stamps });
  view.moreInfo.visible = link !== '';
  host.on(view.moreInfo.tapped, openMoreInfo);

  const count = counts[Math.min(listed.length - folded, counts.length) - 1];
  view.more.visible = count !== undefined;
  host.on(view.more.tapped, async () => {
    const { startFadeCoefficient, finishFadeCoefficient, fadeInTime, fadeOutTime } = EXTRA_BENEFITS_DEFAULT;
    host.publish(ExtraBenefits.maximizeStarted);
    Object.assign(view.fade, { visible: true, alpha: startFadeCoefficient });
    view.more.visible = false;
    host.start((me) => me.animate(move(view.fade, { alpha: finishFadeCoefficient }, fadeInTime)));
    await host.animate(play(view.box, `Show${count}Items`));
    view.close.visible = true;
    host.publish(ExtraBenefits.maximizeEnded);
    await host.choice({ close: view.close.tapped, beside: view.fade.tapped, back });
    host.publish(ExtraBenefits.minimizeStarted);
    view.close.visible = false;
    await Promise.all([
      host.animate(move(view.fade, { alpha: startFadeCoefficient }, fadeOutTime)),
      host.animate(play(view.box, `Hide${count}Items`)),
    ]);
    view.fade.visible = false;
    view.more.visible = true;
  });
  return true;
}

/** Keeps a node for the boxes that others ask for on behalf of one type of page. A new box replaces the last. */
export function useExtraBenefitsBox(host: Host, pageType: PaymentPageType, into: SceneNode): void {
  let shown: Host | undefined;
  host.on(ExtraBenefits.requested, (request) => {
    if (request.paymentPageType !== pageType) return undefined;
    shown?.end();
    return showExtraBenefits((shown = host.child()), into, request);
  });
}
