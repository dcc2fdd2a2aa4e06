import { SceneNode } from '../../engine/nodes/node.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';
import { feature } from '../../framework/feature.ts';
import { collectCoins, Purse } from '../../framework/motion/coins.ts';
import { middleIn } from '../../framework/motion/motion.ts';
import { opened } from '../../framework/screen/outlets.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { build, holder, sceneView } from '../../framework/views/view.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { CoinsAnimation, type CoinsFlight } from './api.ts';

const CoinsRotationView = sceneView('CoinsFlyAnimation/sceneCoinsRotation.object', { coin: holder('rotatingCoin') });

function animateCoins(host: Host): void {
  const { flights } = host.get(Screen);
  const spotAt = (me: Host, place: Vector2D): SceneNode => {
    const spot = me.own(Object.assign(new SceneNode(flights.game), place));
    flights.add(spot);
    return spot;
  };
  let finish: Vector2D | undefined;
  host.on(CoinsAnimation.finishPosition, (position) => void (finish = position));

  const fly = async (me: Host, { from, coins, feature }: CoinsFlight) => {
    if (coins <= 0) return;
    const showRotation = async () => {
      const spot = spotAt(me, middleIn(flights, from));
      me.on(flights.game.resized, () => from.isDisposed || Object.assign(spot, middleIn(flights, from)));
      await build(me, CoinsRotationView, spot);
    };
    const to = opened(me, Purse) ?? (finish && spotAt(me, flights.fromScreen(finish)));
    await collectCoins(me, from, async () => (feature === 'LevelUp' && (await showRotation()), true), to);
  };
  answer(CoinsAnimation, { showFixed: fly })(host);
  // Somebody waits for the end, also of a flight that fails.
  host.on(CoinsAnimation.start, (flight) => host.run((me) => fly(me, flight)).finally(() => host.publish(CoinsAnimation.finished, flight)));
}

export default feature({ always: [animateCoins] });
