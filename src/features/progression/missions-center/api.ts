import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { Art } from '../../../framework/views/dynamic-art.ts';
import { guestOf } from '../../../framework/widgets/widget.ts';
import { Contributions } from '../../../lobby/api.ts';
import { event, topic } from '../../../runtime/bus.ts';
import { type Flow, type Host, perSession } from '../../../runtime/host.ts';
import type { Provider } from '../../../runtime/inject.ts';
import type { Life } from '../../../runtime/life.ts';
import type { Watchable } from '../../../runtime/observable.ts';

/** What the player can work on now, of all features. It stands first in the hall. */
export const MissionsCenter = topic('GB.MissionsCenter', { open: event('OpenMissionsCenter') });

/** A mission as the center shows it. */
export interface MissionsItem {
  readonly id: string;
  readonly title: Art;
  readonly description: Art;
  readonly prize: Art;
  /** In the hall, in place of the prize. */
  readonly widget?: Art;
  readonly background?: Art | undefined;
  /** From 0 to 1; without it there is no bar. */
  readonly progress?: number | undefined;
  /** It has a timer. Who has put the mission there takes it away again. */
  readonly until?: number | undefined;
  /** Prizes wait for the player. */
  readonly isReady?: boolean | undefined;
  /** A view of the feature's own, in place of all this in the list of missions; `checkIt` leads there as its button does. */
  readonly view?: ((host: Host, into: SceneNode, checkIt: () => void) => unknown) | undefined;
  readonly checkIt: (host: Host) => unknown;
}

class MissionsItems extends Contributions<MissionsItem> implements Watchable<readonly MissionsItem[]> {
  watch(life: Life, see: (items: readonly MissionsItem[]) => void): void {
    life.on(this.changed, () => see(this.all));
    see(this.all);
  }
}
export const missionsItems = perSession(() => new MissionsItems());

/** Shows a mission in the center while the owner lives, or anew when it has changed. */
export const putMission = (owner: Host, { view, ...item }: MissionsItem): void =>
  owner.get(missionsItems).put(owner, {
    ...item,
    checkIt: (center) => item.checkIt(guestOf(center, owner)),
    view: view && ((center, into, checkIt) => view(guestOf(center, owner), into, checkIt)),
  });

/** A feature's current mission: `always: [missionsItem(shownQuest, (quest, host) => quest && { id: 'quest', … })]`. */
export const missionsItem =
  <T>(source: Provider<Watchable<T>>, item: (value: T, host: Host) => MissionsItem | false | undefined): Flow =>
  (host) => {
    let owner: Host | undefined;
    host.get(source).watch(host, (value) => {
      const now = item(value, host);
      if (now) return putMission((owner ??= host.child()), now);
      owner?.end();
      owner = undefined;
    });
  };
