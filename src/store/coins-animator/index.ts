import { SceneNode } from '../../engine/nodes/node.ts';
import { coinsArrive, flyCoins, Purse } from '../../framework/coins.ts';
import { feature } from '../../framework/feature.ts';
import { middleIn } from '../../framework/motion.ts';
import { opened } from '../../framework/outlets.ts';
import { Screen } from '../../framework/screen.ts';
import { build, holder, sceneView } from '../../framework/view.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { wallet } from '../../runtime/wallet.ts';
import { CoinsAnimation, type CoinsFlight } from './api.ts';

const CoinsRotationView = sceneView('CoinsFlyAnimation/sceneCoinsRotation.object', { coin: holder('rotatingCoin') });

function animateCoins(host: Host): void {
  const { flights } = host.get(Screen);
  let finish: SceneNode | undefined;
  host.on(CoinsAnimation.finishPosition, (position) => {
    if (!finish) flights.add((finish = host.own(new SceneNode(flights.game))));
    Object.assign(finish, flights.fromScreen(position));
  });

  const fly = async (me: Host, { from, coins, feature }: CoinsFlight) => {
    if (coins <= 0) return;
    const purse = me.get(wallet);
    const release = me.own(purse.hold());
    if (feature === 'LevelUp') {
      const spot = me.own(Object.assign(new SceneNode(flights.game), middleIn(flights, from)));
      me.on(flights.game.resized, () => from.isDisposed || Object.assign(spot, middleIn(flights, from)));
      flights.add(spot);
      await build(me, CoinsRotationView, spot);
    }
    await Promise.all([flyCoins(me, from, opened(me, Purse) ?? finish), purse.confirm(), me.animate(coinsArrive, release)]);
  };
  answer(CoinsAnimation, { showFixed: fly })(host);
  // Somebody waits for the end, also of a flight that fails.
  host.on(CoinsAnimation.start, (flight) => host.run((me) => fly(me, flight)).finally(() => host.publish(CoinsAnimation.finished, flight)));
}

export default feature({ always: [animateCoins] });
