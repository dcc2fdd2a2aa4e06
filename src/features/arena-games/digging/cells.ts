/*
 * Keeps the mounds of the garden and the tiles of the collection in step with the server. mounds
 * offers two ways to the same picture: show sets the garden to a given state at once, and dig
 * opens cells one by one with sound. Both fill a mound through put and note its state in shown, so
 * that a later show leaves alone what dig has already opened. showCollection works apart from this
 * and follows metaInfo.
 */
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { ProgressNode } from '../../../engine/nodes/progress.ts';
import { TextNode } from '../../../engine/text/text-node.ts';
import { sound } from '../../../framework/motion/motion.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { PictureHolder } from '../../../framework/views/pictures.ts';
import { build, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { shareOf } from '../../../runtime/numbers.ts';
import { wait } from '../../../runtime/steps.ts';
import { showReward } from '../../../store/rewards/api.ts';
import { hasBombItem, hasBonusTrigger, hasCoinsItem, hasItem } from './model.ts';
import { getItemImage, getItemsImages } from './pictures.ts';
import { type DiggingCell, DiggingCellState, metaInfo } from './server.ts';

const DetectorItem = sceneView('DiggingDog/Arena/sceneDetectorItem.object', { icon: states('iconAnim', 'empty', 'showAnim') });

/**
 * The first match wins, so a thing to collect sounds as find whatever else the cell may bring.
 * Anything unmatched, an empty cell included, gives the plain dig.
 */
const soundOf = (cell: DiggingCell): string =>
  hasItem(cell) ? 'find' : hasCoinsItem(cell) ? 'coins' : hasBombItem(cell) ? 'bomb' : hasBonusTrigger(cell) ? 'night' : 'dig';

/** Things have the season's own pictures. One that is late must not hold up the dog. */
const patienceMs = 1500;

/** The mounds of a garden. */
export function mounds(host: Host, cells: readonly SceneNode[]) {
  // The state last drawn for each mound. All start as CLOSED, so show touches only mounds that
  // differ from that.
  const shown = cells.map((): number => DiggingCellState.CLOSED);
  const signals = new Map<number, Host>();
  /** What was found in each mound. */
  const lying = new Map<number, Host>();

  async function showDetectorItem(me: Host, index: number): Promise<void> {
    (await build(me, DetectorItem, cells[index])).icon.state = 'showAnim';
  }
  function showSignals(detected: readonly number[]): void {
    // Ends the signals that are no longer detected. Removing entries while walking through a Map
    // is allowed.
    for (const [index, signal] of signals) if (!detected.includes(index) && signals.delete(index)) signal.end();
    for (const index of detected) {
      if (signals.has(index) || !cells[index]) continue;
      const me = host.child();
      signals.set(index, me);
      host.start(() => showDetectorItem(me, index));
    }
  }

  // The index must belong to a mound, as the lookup is not checked here; show and dig both make
  // sure of it. What lay there before is ended and removed first, and an EMPTY cell stops at that.
  async function put({ index, state }: DiggingCell): Promise<void> {
    const holder = cells[index]!.find('found')!;
    lying.get(index)?.end();
    holder.disposeChildren();
    if (state === DiggingCellState.EMPTY) return;
    const me = host.child();
    lying.set(index, me);
    const show = (picture: string) => bindImage(me, picture, holder);
    if (!hasItem({ state })) return void (await show(`DiggingDog/item-${state}`));
    // Whichever comes first lets the dog go on: the own picture, or the gift after 1500 ms. A late
    // picture still replaces the gift, and isThere keeps the gift from covering a picture that was
    // in time.
    let isThere = false;
    const showOwn = async () => {
      const picture = await me.attempt(getItemImage(me, state));
      isThere = picture !== undefined && (await show(picture));
      if (!isThere) await show('ui/gift');
    };
    const showGift = async () => {
      await me.delay(patienceMs);
      if (!isThere) await show('ui/gift');
    };
    await Promise.race([showOwn(), showGift()]);
  }
  return {
    cells,
    isClosed: (index: number): boolean => shown[index] === DiggingCellState.CLOSED,
    /** The garden as it is, without a dog. */
    show(opened: readonly DiggingCell[], detected: readonly number[] = []): void {
      // The server lists opened cells only, so a mound missing from the list counts as closed.
      const now = new Map(opened.map((cell) => [cell.index, cell]));
      showSignals(detected);
      cells.forEach((node, i) => {
        const cell = now.get(i);
        const state = cell?.state ?? DiggingCellState.CLOSED;
        if (state === shown[i]) return;
        shown[i] = state;
        node.state = cell ? 'open' : 'closed';
        if (cell) host.start(() => put(cell));
      });
    },
    /** Digs them up one after the other. */
    async dig(found: readonly DiggingCell[]): Promise<void> {
      for (const cell of found) {
        const mound = cells[cell.index];
        if (!mound) continue;
        // The find is put in before the mound opens, so that no empty hole is seen first.
        await put(cell);
        shown[cell.index] = cell.state;
        mound.state = 'digs';
        // The entry stays in the map, so showSignals does not set a new signal here while the
        // server still lists the cell as detected.
        signals.get(cell.index)?.end();
        // A single cell is given 340 of suspense, each of several only 160, which keeps a
        // whistle's row of finds brisk.
        await host.animate(sound('DiggingDog/dig'), wait(found.length > 1 ? 160 : 340), sound(`DiggingDog/${soundOf(cell)}`));
      }
    },
  };
}

/** How many of each thing are found, and what all of them bring. The tiles take the season's things in their order. */
export async function showCollection(host: Host, into: SceneNode): Promise<void> {
  const { items } = await host.ask(metaInfo);
  const tiles = into.children.slice();
  // Tiles and items are matched by position, and tiles beyond the last item are hidden. With count
  // 1 and goal 4 a tile reads 1/4. Only the first possible reward is shown.
  host.get(metaInfo).watch(host, (meta) => {
    for (const [i, tile] of tiles.entries()) {
      const item = meta.items[i];
      tile.visible = item !== undefined;
      if (!item) continue;
      const { count, goal, possibleRewards } = item;
      tile.findAs(TextNode, 'itemTxt')!.text = `${count}/${goal}`;
      tile.findAs(ProgressNode, 'itemProgress')!.value = shareOf(count, goal);
      const [reward] = possibleRewards;
      const [icon, caption] = [tile.find('rewardIcon')!, tile.findAs(TextNode, 'rewardTxt')!];
      if (reward) host.start(() => showReward(host, { icon, caption }, reward, { isShort: true }));
    }
  });
  // Fetched once and after the watch is set, so counts do not wait for pictures.
  const pictures = await getItemsImages(
    host,
    items.map(({ type }) => type),
  );
  for (const [i, { type }] of items.entries()) {
    const icon = tiles[i]?.find('itemIcon');
    if (icon) new PictureHolder(host, icon, 'fit').picture = pictures.get(type) ?? 'ui/gift';
  }
}
