import { build, holder, label, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Random } from '../../../runtime/random.ts';
import { play } from '../../../runtime/steps.ts';
import { generateFakeFloors, getViewFloor } from './model/geometry.ts';
import type { SocialLiftRoomModel } from './model/room.ts';
import { showSky, skyParts } from './views.ts';

/** With the closing part the player sees the doors close before the lift goes. */
export type LiftAnimationType = 'WITH_CLOSING_ANIMATION' | 'WITHOUT_CLOSING_ANIMATION';

const Lift = sceneView('SocialLiftModule/FloorFeature/Lift/scene.object', {
  lift: states('lift', 'closing', 'travelling', 'opening'),
  root: holder('lift'),
  floor: label('floorTxt'),
  ...skyParts,
});
const floorsShown = 10;
const floorMs = 130;

/** Covers the place while a floor is made ready, and opens its doors on it. `viewShowed`: they will see it now. */
export async function liftAnimation(
  host: Host,
  { roomNumber, loadingImageType }: Pick<SocialLiftRoomModel, 'roomNumber' | 'loadingImageType'>,
  type: LiftAnimationType,
  viewShowed: () => unknown,
  until: Promise<unknown>,
): Promise<void> {
  await host.run(async (me) => {
    const view = await build(me, Lift);
    view.root.order = 100;
    showSky(view, loadingImageType);
    const show = (floor: string | number) => void (view.floor.text = getViewFloor(String(floor)));
    show('');
    if (type === 'WITH_CLOSING_ANIMATION') await me.animate(play(view.lift, 'closing'));
    view.lift.state = 'travelling';
    for (const floor of generateFakeFloors(Number(roomNumber), floorsShown, new Random())) {
      show(floor);
      await me.delay(floorMs);
    }
    show(roomNumber);
    await me.wait(until);
    await viewShowed();
    await me.animate(play(view.lift, 'opening'));
  });
}
