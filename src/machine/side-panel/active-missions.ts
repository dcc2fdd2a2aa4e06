import type { SceneNode } from '../../engine/nodes/node.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { OwnedList } from '../../runtime/observable.ts';

export interface ActiveMission {
  readonly missionId: string;
  readonly missionType: string;
  readonly node: SceneNode;
}
/** The missions that the panel shows now. */
export const activeMissions = perSession(() => new OwnedList<ActiveMission>());

export const activeMission = (host: Host, id: string): ActiveMission | undefined =>
  host.get(activeMissions).value.findLast(({ missionId }) => missionId === id);
