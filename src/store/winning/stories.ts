import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import { stories, type Story } from '../../stand-in/story.ts';
import { SkuId, skuOf } from '../rewards/api.ts';
import { showWinningPopup, type WinningPopupConfiguration } from './api.ts';

const [coins, gems] = [skuOf(SkuId.COINS, 12_500_000), skuOf(SkuId.GEMS, 40)];
const showing = (wanted: (host: Host) => WinningPopupConfiguration): Story => ({ opens: (host) => showWinningPopup(host, wanted(host)) });

export default stories(
  { sees: 'okBtn' },
  {
    coins: showing((host) => ({
      subTitle: words(host, 'quest_missionDone', 3),
      skuLayout: [coins],
      collectBtn: { autoCollect: { duration: 600_000 } },
    })),
    items: showing((host) => ({
      premium: true,
      mainSku: gems,
      skuLayout: [coins, skuOf(SkuId.GLIM_BUCKS, 5), skuOf(SkuId.CLAN_POINTS, 200), skuOf(SkuId.PIPVAULT, { durationSec: 3600 })],
      collectBtn: { label: words(host, 'bucks_timers') },
      laterBtn: {},
    })),
  },
);
