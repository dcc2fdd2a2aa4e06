import { GenericPopup } from '../../../../framework/popups/generic.ts';
import { popup } from '../../../../framework/popups/popup.ts';
import { Screen } from '../../../../framework/screen/screen.ts';
import { priceParts, showTimer, timerParts } from '../../../../framework/views/kit-views.ts';
import { rows } from '../../../../framework/views/rows.ts';
import { button, closes, counted, holder, label, list, sceneView } from '../../../../framework/views/view.ts';
import { at } from '../../../../runtime/clock.ts';
import type { Host } from '../../../../runtime/host.ts';
import type { TransactionSourceType } from '../../../../runtime/server/kinds.ts';
import { words } from '../../../../runtime/words.ts';
import { buy } from '../../../../store/api.ts';
import { getPaymentPageByType, type PageOption } from '../../../../store/pages/api.ts';
import { showRewards, type Sku } from '../../../../store/rewards/api.ts';
import { showOptionPrice } from '../../../../store/selling/api.ts';
import { getInfo, party } from '../party.ts';
import { claimableRewards, claimRows } from '../pass/claims.ts';
import { progressInfo } from '../pass/pass.ts';
import { partyPass } from '../server.ts';

const BenefitsRow = sceneView('VuzuRorOvaze/BenefitsPopup/sceneSKUsHolder.object', { skus: holder('skuHolderLayout') });
const Benefit = sceneView('VuzuRorOvaze/BenefitsPopup/sceneBenefit.object', { icon: holder('benefitIcon'), caption: label('benefitTxt') });

interface Offer {
  readonly title: string;
  readonly option: PageOption;
  readonly rewards: readonly Sku[];
  readonly source: TransactionSourceType;
  readonly assetId: string;
}

const Benefits = popup(
  'VuzuRorOvaze/BenefitsPopup/sceneBenefitsPopup@.object',
  {
    ...timerParts,
    ...priceParts,
    text: label('benefitsTxt'),
    benefits: list('benefits'),
    buy: counted(button('buyBtn')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, { title, option, rewards, source, assetId }: Offer, host) => {
    view.text.text = title;
    showTimer(host, view, () => host.get(party).value?.expiration ?? 0);
    const look = { customAssetId: assetId || undefined, tile: Benefit };
    const benefits = rows(host, view.benefits, BenefitsRow, (row, { skus }: { id: string; skus: readonly Sku[] }, me) =>
      showRewards(me, row.skus, skus, look),
    );
    const screen = host.get(Screen);
    const showBenefits = () => {
      const most = screen.isUpright ? 3 : 5;
      benefits.show(claimRows(rewards, most).map((skus, i) => ({ id: `${i} of ${most}`, skus })));
    };
    showBenefits();
    host.on(screen.turned, showBenefits);
    await showOptionPrice(host, view, option);
    for (;;) {
      const { value: info, changed } = host.get(party);
      const [choice] = await host.choice({ buy: view.buy.tapped, over: at(info?.expiration ?? 0), moved: changed });
      if (choice === 'over') return 'OVER' as const;
      if (choice === 'moved') continue;
      const { outcome, status } = await buy(host, option, { source });
      if (status === 'OVER') return 'CLOSE' as const;
      // The pass says whether it is the player's: the server may have given it before it could say so.
      await host.attempt(host.get(partyPass).refresh());
      if (outcome === 'delivered' || outcome === 'pending' || progressInfo(host)?.passPurchased) return 'BOUGHT' as const;
    }
  },
  { assets: 'VuzuRorOvaze' },
);

/** Sells the pass. What the player has reached already is shown first, or else the best of all that it brings. */
export async function offerPass(host: Host, source: TransactionSourceType): Promise<boolean> {
  await Promise.all([getInfo(host), host.ask(partyPass)]);
  const info = progressInfo(host);
  if (!info || info.passPurchased) return false;
  const page = await getPaymentPageByType(host, 'MEGA_PASS');
  const tellClosed = () =>
    host.show(GenericPopup, { title: words(host, 'party_pass'), lines: [words(host, 'party_passClosed')], buttons: ['OK'] });
  if (!page) {
    await tellClosed(); // near the end of a season nothing is sold that would be over at once
    return false;
  }
  const reached = info.milestones.filter(({ pointsNeeded }) => pointsNeeded <= info.points);
  const isClaim = source === 'MEGA_POD_CLAIM_WHAT_YOURS_PASS' && reached.length > 0;
  const rewards = await claimableRewards(host, isClaim ? reached : info.milestones);
  const title = words(host, isClaim ? 'party_claim' : 'party_passOffer');
  const answer = await host.show(Benefits, { title, option: page.firstOption, rewards, source, assetId: info.assetId });
  if (answer === 'OVER') await tellClosed();
  return answer === 'BOUGHT';
}
