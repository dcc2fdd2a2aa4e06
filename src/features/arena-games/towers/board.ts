import { changePlace, settle } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { sound } from '../../../framework/motion/motion.ts';
import { build, button, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { list, num, type Of } from '../../../runtime/record.ts';
import { Signal } from '../../../runtime/signal.ts';
import { par, play } from '../../../runtime/steps.ts';
import { inTurn } from '../../../runtime/turns.ts';
import { placeLike } from '../kit/api.ts';
import { isCapturable } from './model.ts';
import { cellStates, type TowersCell, type TowersCellState } from './server.ts';
import { mostFloors, towerPlace } from './theme.ts';

const Tower = sceneView('Towers/Arena/sceneTower.object', {
  owner: states('tower', ...cellStates),
  floors: states('floors', '0', '1', '2', '3'),
  motion: states('motion', 'rests', 'grows', 'taken'),
  capture: button('towerBtn'),
});
type TowerView = ViewOf<typeof Tower>;

export const assetId = 'towers';
const Positions = { positions: list({ x: num, y: num }) };

/** The meadow with its towers. A captured one grows by a floor. */
export function towersBoard(host: Host, into: SceneNode) {
  const tapped = new Signal<number>();
  const views = new Map<number, TowerView>();
  const known = new Map<number, TowersCell>();
  const places = [...into.children];
  let layout: Of<typeof Positions> | undefined;
  function putOnOwnPlace(index: number): void {
    const own = layout?.positions[index];
    if (!own) return;
    changePlace(places[index]!, 'all', { offset: [own.x, own.y] });
    settle(into.game);
  }
  // The meadow opens without waiting for the operators' positions.
  host.start(async (me) => {
    layout = (await optionalAsset(me, assetId))?.object('itemsPositionConfig', Positions);
    for (const index of views.keys()) putOnOwnPlace(index);
  });

  /** For boards that are larger than the drawn one. */
  function makeRoomFor(count: number): void {
    if (count <= places.length) return;
    while (places.length < count) places.push(placeLike(places[0]!, `tower_${places.length}`));
    for (const [i, place] of places.entries()) {
      const { x, y, scale, order, upright } = towerPlace(i, count);
      place.order = order;
      changePlace(place, 'all', { offset: [x, y], scale });
      changePlace(place, 'upright', { offset: [upright.x, upright.y], scale });
    }
    settle(into.game);
  }
  async function add(index: number): Promise<TowerView> {
    const place = places[index]!;
    const view = await build(host, Tower, place);
    views.set(index, view);
    putOnOwnPlace(index);
    host.on(view.capture.tapped, () => tapped.emit(index));
    return view;
  }
  const draw = (view: TowerView, cell: TowersCell) => {
    view.owner.state = cell.state;
    const fewest = cell.state === 'FREE' ? 0 : 1;
    view.floors.state = String(clamp(cell.floors, fewest, mostFloors)) as '0';
    view.capture.enabled = isCapturable(cell);
  };
  return {
    tapped,
    get buttons(): SceneNode[] {
      return [...views].sort(([a], [b]) => a - b).map(([, { capture }]) => capture);
    },
    /** A neighbour may move while the towers are still being built, so one state comes after the other. */
    show: inTurn(host, async (_, cells: readonly TowersCell[]) => {
      makeRoomFor(Math.max(0, ...cells.map(({ index }) => index + 1)));
      for (const cell of cells) {
        if (!places[cell.index]) continue;
        const view = views.get(cell.index) ?? (await add(cell.index));
        known.set(cell.index, cell);
        draw(view, cell);
      }
    }),
    /** Floors fall from the sky, and the new owner's flag goes up. */
    async capture(index: number, state: TowersCellState, floors = (known.get(index)?.floors ?? 0) + 1): Promise<void> {
      const view = views.get(index);
      if (!view) return;
      const cell = { index, state, floors, rewards: [] };
      const isSnatched = known.get(index)?.state !== 'FREE';
      known.set(index, cell);
      draw(view, cell);
      view.motion.state = 'rests';
      await host.animate(par(sound(`Towers/${isSnatched ? 'snatch' : 'grow'}`), play(view.motion, isSnatched ? 'taken' : 'grows')));
    },
  };
}
