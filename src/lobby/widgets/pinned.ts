import type { SceneNode } from '../../engine/nodes/node.ts';
import { feature } from '../../framework/feature.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { guestOf, pinnedWidgets } from '../../framework/widgets/widget.ts';
import { MachineRightSlot } from '../../machine/api.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { mapped, stateSwitch } from '../../runtime/observable.ts';

const log = logger('PinnedWidgets', Category.FEATURE);

/** The first of the queue stands above the widgets that scroll. */
function pinnedPlace(host: Host, into: SceneNode): void {
  const activeWidget = mapped(host.get(pinnedWidgets), ([first]) => first);
  stateSwitch(host, activeWidget, async (me, active) => {
    if (!active) return;
    const guest = guestOf(me, active.owner);
    try {
      await active.content(guest, into);
    } catch (error) {
      if (!guest.ended) log.error('Error inside pinned widget', error);
      guest.end();
    }
  });
}

export default feature({ game: [fill(MachineRightSlot, pinnedPlace, 1)] });
