/** The doors of one floor, and what is behind them. */

import type { SceneNode } from '../../engine/nodes/node.ts';
import { bindImage } from '../../framework/views/dynamic-art.ts';
import { build, button, holder, label, sceneView, states, type View } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { Signal } from '../../runtime/signal.ts';
import { par, play, wait } from '../../runtime/steps.ts';
import { buildItems, type ElevatorGameInfo, floorType, type PickItem, rewardsBehind } from './model.ts';
import type { GameState, OpenedFloor } from './server.ts';
import { assetsOf, showPrize } from './summary.ts';

const Door = sceneView('MiniGame/Elevator/sceneDoor.object', {
  door: states('door', 'closed', 'still', 'locked', 'anticipated', 'opening', 'latest', 'opened', 'bomb', 'burst', 'missed', 'missedBomb'),
  kind: states('doorKind', 'REGULAR', 'GOLD', 'SHINY', 'PAID'),
  pick: button('doorBtn'),
  number: label('doorTxt'),
  room: holder('room'),
  icon: holder('prizeHolder'),
  caption: label('prizeTxt'),
  flash: states('flash', 'horizontalFlash_Show', 'verticalFlash_Show', 'diagonalFlash_Show'),
});
/** Two doors side by side: on an upright screen the last one stands in the middle. */
const Pair = sceneView('MiniGame/Elevator/sceneDoorPair.object', { pair: holder('doorPair') });
type DoorView = View<typeof Door.parts>;

/** Each door leads into a world of its own. */
const rooms = 8;
const roomOf = (level: number, itemId: number) => `MiniGame/Elevator/room-${(level * 3 + itemId * 5) % rooms}`;

export interface PickZone {
  /** The player has tapped a door that can be opened. */
  readonly picked: Signal<number>;
  /** Whether the closed doors wait for the player: light plays behind them, and they can be tapped. */
  idle(isOn: boolean): void;
  /** The door trembles until it is known what is behind it. */
  anticipate(itemId: number): void;
  /** Opens the door that was picked. A bomb goes off; one that has brought all there was flashes. */
  reveal(itemId: number, floor: OpenedFloor): Promise<void>;
  /** Shows what the others have hidden, before the lift goes on. */
  showMissed(floor: OpenedFloor): Promise<void>;
}

/** Builds the doors of a floor. Those that are open already stand open. They go with the host. */
export async function pickZone(host: Host, into: SceneNode, info: ElevatorGameInfo, state: GameState): Promise<PickZone> {
  const picked = new Signal<number>();
  const doors = new Map<number, DoorView>();
  const customAssetId = assetsOf(info);
  const look = floorType(info.levelsInfo, state.level);

  /** Puts into the room what is there, and of everything the best. Answers how many prizes it is. */
  async function furnish({ itemId, feature }: PickItem, { combinations }: OpenedFloor): Promise<number> {
    const rewards = rewardsBehind(feature, combinations);
    const best = rewards.at(-1);
    if (best) await showPrize(host, doors.get(itemId)!, best, customAssetId);
    return rewards.length;
  }

  let place = into;
  for (const [i, item] of buildItems(state.items, state.info.lastPickItemId).entries()) {
    if (i % 2 === 0) place = (await build(host, Pair, into)).pair;
    const view = await build(host, Door, place);
    const isOpen = !item.isActive && item.feature >= 0;
    doors.set(item.itemId, view);
    view.number.text = String(item.itemId + 1);
    view.kind.state = item.kind === 'PAID' ? 'PAID' : look;
    const found = item.isLastPicked ? 'latest' : 'opened';
    view.door.state = isOpen ? ((await furnish(item, state)) > 0 ? found : 'burst') : item.isActive ? 'still' : 'locked';
    view.pick.enabled = false;
    host.on(view.pick.tapped, () => picked.emit(item.itemId));
    host.start(() => bindImage(host, roomOf(state.level, item.itemId), view.room));
  }

  return {
    picked,
    idle(isOn) {
      const [from, to] = isOn ? (['still', 'closed'] as const) : (['closed', 'still'] as const);
      for (const { door, pick } of doors.values()) {
        if (door.state !== from) continue;
        door.state = to;
        pick.enabled = isOn;
      }
    },
    anticipate: (itemId) => void (doors.get(itemId)!.door.state = 'anticipated'),
    async reveal(itemId, floor) {
      const item = buildItems(floor.items).find((one) => one.itemId === itemId);
      const view = doors.get(itemId)!;
      const prizes = item ? await furnish(item, floor) : 0;
      if (prizes === 0) return host.animate(play(view.door, 'bomb'));
      const flash = par(
        play(view.flash, 'horizontalFlash_Show'),
        play(view.flash, 'verticalFlash_Show'),
        play(view.flash, 'diagonalFlash_Show'),
      );
      await host.animate(play(view.door, 'opening'), state.info.hasWinAllFeature && prizes > 1 && flash);
    },
    async showMissed(floor) {
      const closed = buildItems(floor.items).filter(({ itemId }) => ['still', 'locked'].includes(doors.get(itemId)?.door.state ?? ''));
      const found = await Promise.all(closed.map((item) => furnish(item, floor)));
      const show = ({ itemId }: PickItem, i: number) => [wait(i * 90), play(doors.get(itemId)!.door, found[i] ? 'missed' : 'missedBomb')];
      await host.animate(par(...closed.map(show)), wait(700));
    },
  };
}
