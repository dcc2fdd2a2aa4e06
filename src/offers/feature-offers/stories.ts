import type { Host } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { getPaymentPageByType } from '../../store/pages/api.ts';
import { PersonalOffers } from '../personal-offers/api.ts';
import { FeatureOffers } from './api.ts';
import { showRewardPopup } from './reward-popup.ts';

const personal = (templateId: string) => (host: Host) => host.ask(PersonalOffers.openByTemplateId, { offerTemplateId: templateId });

async function reward(host: Host): Promise<void> {
  const page = await getPaymentPageByType(host, 'SECOND_CURRENCY_OFFER');
  await showRewardPopup(host, [...page!.options.at(-1)!.benefits, ...page!.firstOption.benefits], () => {});
}

export default stories(
  { sees: 'txtBuy' },
  {
    rolling: { opens: personal('rolling') },
    double: { opens: personal('double') },
    'next stop': { opens: personal('rolling'), taps: ['btnBuy'], sees: 'tick' },
    reward: { opens: reward, sees: 'rewardTxt', closes: ['collectBtn'] },
    decoy: { opens: personal('decoy') },
    gems: { opens: (host) => host.ask(FeatureOffers.trigger, { type: 'SECOND_CURRENCY', trigger: 'SECOND_CURRENCY_INAPP_CLICK' }) },
  },
);
