import { convertCoins } from '../../features/updates/coins-reset/stand-in.ts';
import type { Host } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { GlimStore, type GlimStoreTabType } from '../api.ts';

const on = (tab: GlimStoreTabType) => ({ opens: (host: Host) => host.ask(GlimStore.open, { tab }) });

export default stories(
  { ...on('COINS'), sees: 'btnBuy' },
  {
    coins: {},
    gems: on('GEMS'),
    offers: on('OFFERS'),
    bucks: on('GLIM_BUCKS'),
    benefits: { taps: ['btnBenefits_popup'], sees: 'milestoneTxt' },
    'old coins': { given: (player) => convertCoins(player), sees: 'bubbleTxt', closes: ['back'] },
    extras: { taps: ['btnBenefits'], sees: 'tooltipBg' },
    coupons: { taps: ['couponsBtn', 'activateBtn'], sees: 'activeMark' },
  },
);
