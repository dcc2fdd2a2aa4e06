import { busy } from '../../framework/popups/busy.ts';
import { popup } from '../../framework/popups/popup.ts';
import { bindImage } from '../../framework/views/dynamic-art.ts';
import { showTimer, timerParts } from '../../framework/views/kit-views.ts';
import { rows } from '../../framework/views/rows.ts';
import { button, closes, holder, label, list, picture, sceneView, states } from '../../framework/views/view.ts';
import { dynamicAssets } from '../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../runtime/host.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { words } from '../../runtime/words.ts';
import { showReward } from '../rewards/icons.ts';
import { skuOf } from '../rewards/sku.ts';
import { assetIdOf, redeem, sortedBy, storeCoupons } from './coupons.ts';
import type { Coupon } from './server.ts';

const CouponItem = sceneView('StoreCoupons/ArenaPopup/sceneCouponItem.object', {
  ...timerParts,
  status: states('coupon', 'inactive', 'active'),
  background: picture('couponBackground'),
  icon: holder('couponIcon'),
  value: label('couponValueTxt'),
  line: label('couponTxt'),
  activate: button('activateBtn'),
});

const lines: Record<string, string> = { '': 'coupons_lowerPrice', [SkuId.COINS]: 'coupons_moreCoins', [SkuId.GEMS]: 'coupons_moreGems' };

export const CouponCenter = popup(
  'StoreCoupons/ArenaPopup/sceneCouponsArena@.object',
  { close: closes('closeBtn', 'CLOSE'), coupons: list('coupons'), none: holder('noCouponsTxt') },
  async (view, _: void, host: Host) => {
    const items = rows(host, view.coupons, CouponItem, async (item, coupon: Coupon & { id: number }, me) => {
      const { isActive, skuId, percent, endDate } = coupon;
      const assetId = assetIdOf(coupon);
      item.status.state = isActive ? 'active' : 'inactive';
      item.value.text = `${skuId ? '+' : '-'}${percent}%`;
      item.line.text = words(me, lines[skuId] ?? 'coupons_more');
      item.timer.visible = endDate > 0;
      if (endDate) showTimer(me, item, endDate);
      me.start((one) => bindImage(one, { assetId, assetName: 'backgroundImage' }, item.background));
      if (!(await bindImage(me, { assetId, assetName: 'skuIcon' }, item.icon)) && skuId)
        await showReward(me, { icon: item.icon }, skuOf(skuId));
    });
    host.on(items.tapped, ([, { couponId }]) => busy(host, (me) => redeem(me, [couponId], 'IN_STORE')));
    host.get(storeCoupons).watch(host, ({ coupons, ordering }) => {
      view.none.visible = coupons.length === 0;
      host.start((me) => me.wait(me.get(dynamicAssets).updateAssetsCache(coupons.map(assetIdOf))));
      items.show(sortedBy(coupons, ordering).map((coupon) => ({ ...coupon, id: coupon.couponId })));
    });
    await host.ask(storeCoupons);
  },
);
