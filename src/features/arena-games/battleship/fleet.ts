import type { SceneNode } from '../../../engine/nodes/node.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, holder, list, sceneView, states, type View } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped } from '../../../runtime/observable.ts';
import { horizontalFleet } from './model.ts';
import { fleetInfo, FleetUpdated, type Ship, tumblefold } from './server.ts';
import { mostParts } from './theme.ts';

const shipParts = { parts: holder('statusIndication'), status: states('statusIndication', 'active', 'destructionIndication') };
const ShipItem = sceneView('Tumblefold/FleetPanel/sceneShip.object', shipParts);
const SmallShipItem = sceneView('Tumblefold/FleetPanel/sceneSmallShip.object', shipParts);
const ShipRow = sceneView('Tumblefold/FleetPanel/sceneShipRow.object', { scroll: list('scroll') });
const ShipScroll = sceneView('Tumblefold/FleetPanel/sceneShipScroll.object', { scroll: list('scroll') });

const events = { HIT: 'hit', MISS: 'miss', CAPTURED: 'captured' } as const;

function showShip(view: View<typeof shipParts>, { partStates, isCaptured }: Ship): void {
  for (let i = 0; i < mostParts; i++) {
    const [node, state] = [view.parts.find(`part_${i}`)!, partStates[i]];
    node.visible = state !== undefined;
    if (state) node.state = events[state];
  }
  view.status.state = isCaptured ? 'destructionIndication' : 'active';
}

const shown = ({ partStates }: Ship) => partStates.join();

/** The board's boats: side by side those that are still to be found first, one below the other in the server's order. */
export async function showFleet(host: Host, into: SceneNode, flow: 'horizontal' | 'vertical'): Promise<void> {
  const isHorizontal = flow === 'horizontal';
  const { scroll } = await build(host, isHorizontal ? ShipRow : ShipScroll, into);
  const ships = rows(host, scroll, isHorizontal ? ShipItem : SmallShipItem, (view, { ship }: { id: number; ship: Ship }) =>
    showShip(view, ship),
  );
  let before: readonly Ship[] = [];
  host.get(fleetInfo).watch(host, (fleet) => {
    const inOrder = isHorizontal ? horizontalFleet(fleet.ships) : fleet.ships;
    ships.show(inOrder.map((ship) => ({ id: ship.index, ship })));
    const hit = fleet.ships.find((ship, i) => before[i] && shown(ship) !== shown(before[i]!));
    if (hit) ships.reveal(inOrder.indexOf(hit));
    before = fleet.ships;
  });
  // The player may play on another device.
  host.on(FleetUpdated, () => host.get(tumblefold.board).refresh());
  // Messages tell of single hits only, and one may have been lost.
  const hits = mapped(host.get(tumblefold.board), ({ cycle, board }) =>
    [cycle.currentBoard, board.cells.filter(({ state }) => state !== 'MISS').length].join(),
  );
  hits.watch(host, () => host.start(() => host.get(fleetInfo).refresh()));
  await host.ask(fleetInfo);
}
