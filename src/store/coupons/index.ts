import { feature } from '../../framework/feature.ts';
import { busy } from '../../framework/popups/busy.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { showBadge } from '../../framework/views/kit-views.ts';
import { build, button, counted, holder, sceneView, states } from '../../framework/views/view.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { pageCache } from '../pages/service.ts';
import { StoreCouponsOutlet } from '../shop/api.ts';
import { StoreCoupons } from './api.ts';
import { CouponCenter } from './center.ts';
import { redeem, storeCoupons } from './coupons.ts';
import { CouponApplied } from './server.ts';

const CouponsButton = sceneView('StoreCoupons/sceneCouponsButton.object', {
  open: counted(button('couponsBtn')),
  indication: states('couponsIndication', 'noActive', 'active'),
  count: holder('couponsCount'),
  waiting: holder('couponsWaiting'),
});

function couponsInStore(root: Host): void {
  let isArenaWanted = false;
  root.on(StoreCoupons.arenaRequested, () => void (isArenaWanted = true));
  fill(StoreCouponsOutlet, async (host, node) => {
    const view = await build(host, CouponsButton, node);
    const open = () => host.show(CouponCenter);
    host.on(view.open.tapped, open);
    host.on(StoreCoupons.openCenter, open);
    host.get(storeCoupons).watch(host, ({ coupons }) => {
      const active = coupons.filter(({ isActive }) => isActive).length;
      view.indication.state = active > 0 ? 'active' : 'noActive';
      showBadge(view.count, active);
      showBadge(view.waiting, active === 0 && coupons.length > 0);
    });
    await host.ask(storeCoupons);
    if (!isArenaWanted) return;
    isArenaWanted = false;
    await open();
  })(root);
}

function tellChanges(host: Host): void {
  let activeBefore = '';
  host.on(host.get(storeCoupons).changed, ({ coupons }) => {
    const active = coupons.flatMap(({ isActive, couponId }) => (isActive ? couponId : [])).join();
    if (active !== activeBefore) host.get(pageCache).forget();
    activeBefore = active;
    host.publish(StoreCoupons.updated);
  });
  host.on(CouponApplied, async ({ couponId }) => {
    await host.get(storeCoupons).refresh();
    host.get(pageCache).forget();
    host.publish(StoreCoupons.applied, { couponId });
  });
}

export default feature({
  always: [
    couponsInStore,
    tellChanges,
    answer(StoreCoupons, {
      activate: async (host, { couponId }) => void (await busy(host, (me) => redeem(me, [couponId], 'IN_STORE'))),
      redeemFromBox: (host, { couponIds }) => redeem(host, couponIds, 'IN_BOX'),
    }),
  ],
});
