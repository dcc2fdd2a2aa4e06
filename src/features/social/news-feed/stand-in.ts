import { segments } from '../../../runtime/server/flags.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { operators } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { coinsInStore } from '../../../store/packs/stand-in.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';

const news = (id: string, priority: number, more: { readonly data?: object; readonly [field: string]: unknown } = {}) => ({
  id: `news-${id}`,
  priority,
  url: `NewsFeed/${id}`,
  body: `news_${id}_body`,
  rotation: 12,
  ...more,
  data: { type: 'NEWS_FEED', title: `news_${id}_title`, ...more.data },
});
const circleNews = news('circle', 1, { rotation: 14 });
const friendsNews = news('friends', 5, {
  contentType: 'DYNAMIC_CONTENT',
  assetId: 'inapp_friends',
  url: '',
  body: '',
  data: { title: '', action: 'SHARE_REFERRAL_INVITATION_LINK' },
});
/** What goes on beside the reels of a few machines only. By this level all that it names is open. */
const reelsNews = news('reels', 6);
const reelsNewsFrom = 22;

operators({
  on: [segments.NEWS_FEED],
  assets: {
    newsFeedInnerCircleConfig: [{ name: 'newsIndication', kind: 'OBJECT', data: { innerCircleNewsIds: [circleNews.id] } }],
  },
  messages: [
    news('lighthouse', 2, { data: { linkUrl: 'https://example.com/lighthouse', linkText: 'news_lighthouse_link' } }),
    ({ level }: Player) => (level >= reelsNewsFrom ? reelsNews : undefined),
    news('kits', 3, { caption: 'news_kits_go', data: { action: 'OPEN_STASH' } }),
    (player: Player) =>
      news('coins', 4, {
        contentType: 'IMAGE_WITH_BUNDLE',
        bundleModel: { allSkuUnits: [skuOf(SkuId.COINS, coinsInStore(player, 4.99))] },
        caption: 'news_coins_go',
        data: { action: 'OPEN_BUY_COINS' },
      }),
    (player: Player) => (isOn(player, 'referralInvite') ? friendsNews : undefined),
    (player: Player) => (isOn(player, 'innerCircle') ? circleNews : undefined),
  ],
});
