import { changePlace } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { sound } from '../../../framework/motion/motion.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { build, button, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { Signal } from '../../../runtime/signal.ts';
import { wait } from '../../../runtime/steps.ts';
import { latest } from '../../../runtime/turns.ts';
import { showReward } from '../../../store/rewards/api.ts';
import { assetGroup, type Layout, plainLayout, resolveLayout } from './layouts.ts';
import { type ArenaState, BLASTED, type Cell, isJackpot, isOpen } from './server.ts';
import { blockSize, usualBlocks, wallSize } from './theme.ts';

const idleMs = 7000;

const Block = sceneView('Blast/Board/sceneBlock.object', { block: button('cell') });

/** At most 1: large boards are drawn smaller, so that they stand in the wall. */
function scaleOf({ items }: Layout): number {
  const share = (axis: 'x' | 'y', room: number, block: number) =>
    room / block / (2 * Math.max(0, ...items.map((place) => Math.abs(place[axis]))) + 1);
  return Math.min(1, share('x', wallSize[0], blockSize[0]), share('y', wallSize[1], blockSize[1]));
}

/** The blocks of ice, found by the ids `cell_0`, `cell_1` … in a node, and laid as the board's layout says. */
export function iceBlocks(host: Host, into: SceneNode) {
  const nodes: SceneNode[] = [];
  const tapped = new Signal<number>();
  function add(node: SceneNode): void {
    const index = nodes.push(node) - 1;
    node.id = `cell_${index}`;
    host.on(node.tapped, () => tapped.emit(index));
  }
  for (let i = 0; i < usualBlocks; i++) add(into.find(`cell_${i}`)!);
  const opened = new Set<number>();
  let layout: Layout = { layoutId: '', items: [] };
  let board = '';
  const closed = () => range(layout.items.length).filter((i) => !opened.has(i));

  /** What lay in the ice. Snow has a picture of the season, or our own. */
  async function fill({ index, state, rewards: [first] }: Cell): Promise<void> {
    const cell = nodes[index]!;
    const snow = cell.find('blastItemHolder')!;
    const prize = cell.find('skuHolder')!;
    snow.visible = state === BLASTED;
    prize.disposeChildren();
    if (state === BLASTED) await bindImage(host, { assetId: assetGroup, assetName: 'blastedItem' }, snow);
    else if (first && !isJackpot(first)) await showReward(host, { icon: prize }, first, { isShort: true });
  }

  async function layOut(layoutId: string): Promise<void> {
    const found = (await resolveLayout(host, layoutId)) ?? plainLayout(layoutId);
    while (nodes.length < found.items.length) add((await build(host, Block, into)).block);
    layout = found;
    changePlace(into, 'all', { scale: scaleOf(found) });
  }

  const resetIndicationTimer = latest(host, async (me) => {
    const chance = new Random();
    for (;;) {
      await me.delay(idleMs);
      const cell = chance.pick(closed());
      if (cell !== undefined) nodes[cell]!.state = 'hints';
    }
  });
  const restartHints = () => void host.start(() => resetIndicationTimer());
  restartHints();

  return {
    nodes,
    tapped,
    closed,
    async show({ board: { layoutId, cells }, cycle }: ArenaState): Promise<void> {
      if (layout.layoutId !== layoutId) await layOut(layoutId);
      const now = `${layoutId} ${cycle.currentBoard}`;
      if (board !== now) opened.clear();
      nodes.forEach((node, i) => {
        const place = layout.items[i];
        node.visible = place !== undefined;
        if (place) Object.assign(node, { x: place.x * blockSize[0], y: place.y * blockSize[1] });
        if (board !== now) node.state = 'closed';
      });
      board = now;
      for (const cell of cells) {
        if (!isOpen(cell) || opened.has(cell.index) || !nodes[cell.index]) continue;
        opened.add(cell.index);
        nodes[cell.index]!.state = 'open';
        host.start(() => fill(cell));
      }
    },
    /** The ice bursts, and what was in it is seen for a moment. */
    async reveal(cell: Cell): Promise<void> {
      const node = nodes[cell.index];
      if (!node) return;
      restartHints();
      opened.add(cell.index);
      await fill(cell);
      node.state = 'bursts';
      await host.animate(sound('Blast/boom'));
      if (cell.state === BLASTED) {
        const icon = node.find('itemIcon')!;
        icon.state = 'Static';
        icon.state = 'Anim';
        return host.animate(wait(500));
      }
      const [first] = cell.rewards;
      if (first && !isJackpot(first)) await host.animate(sound('Blast/found'), wait(1000));
    },
  };
}
