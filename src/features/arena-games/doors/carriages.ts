/*
 * Moves the big train and paints the small one. Two wagons take turns: `now` points at the one on
 * the screen, while the other waits hidden until goToNextCabin fills it and rolls it in. `show`
 * brings the current cabin in line with a board and rebuilds its windows if they belong to another
 * one, whereas `open` plays a single picked door. Both note the door in `opened`, which addWindows
 * clears for a new cabin.
 */
import { cubic } from '../../../engine/actions/easing.ts';
import { changePlace, settle } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { TextNode } from '../../../engine/text/text-node.ts';
import { sound } from '../../../framework/motion/motion.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { Pictures } from '../../../framework/views/pictures.ts';
import { build, button, holder, sceneView, type ViewOf } from '../../../framework/views/view.ts';
import type { PickGameBoard, PickResult } from '../../../minigames/pick-games/api.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { move, par, play, wait } from '../../../runtime/steps.ts';
import { inTurn } from '../../../runtime/turns.ts';
import { showReward, type Sku } from '../../../store/rewards/api.ts';
import { boardAssetKey, updateWindowsRewards, windowPlaces } from './model.ts';
import { cabinsInRow } from './theme.ts';

const Window = sceneView('DoorsGame/GameBoardVer2/sceneWindow.object', { window: button('window'), behind: holder('behindHolder') });
const SkuReward = sceneView('DoorsGame/GameBoardVer2/sceneSkuReward.object', { icon: holder('skuIconHolder') });

/** How far a cabin rolls until it is off the widest screen. */
const wayOut = 1500;
const skinName = 'cabin_skin';

interface Found {
  readonly result: PickResult['realPickResult'];
  readonly rewards: readonly Sku[];
}

/** One cabin stands on the screen; a second one rolls in when it is done. `pick` is called for a window that is tapped. */
export function carriages(host: Host, train: SceneNode, pick: (window: number) => unknown) {
  // The ids come from doors.scene.ts and must exist there for 0 and 1. `life` owns the windows,
  // skin and tap handlers of one filling of the cabin, so ending it lets go of them together.
  const cabins = [0, 1].map((i) => ({
    wagon: train.find(`wagon${i}`)!,
    skin: train.find(`cabinSkin${i}`)!,
    holder: train.find(`windowHolder${i}`)!,
    life: host.child(),
    windows: [] as ViewOf<typeof Window>[],
  }));
  // Doors of the current cabin that are open or just opening. A window is added before its picture
  // loads, so a repaint by `show` in the meantime does not put it there twice.
  const opened = new Set<number>();
  let now = 0;
  let shown = '';

  /** A cabin that rolls in must be painted already. */
  async function fetchSkin(me: Host, assetId: string): Promise<void> {
    const skin = (await me.ask(dynamicAsset(assetId)))?.media(skinName);
    if (skin) await me.get(Pictures).get(skin, host);
  }

  async function addWindows(index: number, board: PickGameBoard): Promise<void> {
    const cabin = cabins[index];
    if (!cabin) return;
    cabin.life.end();
    const life = (cabin.life = host.child());
    opened.clear();
    shown = boardAssetKey(board);
    host.start(() => bindImage(life, { assetId: shown, assetName: skinName }, cabin.skin));
    host.start((me) => fetchSkin(me, boardAssetKey(board, 1)));
    cabin.windows = await Promise.all(range(board.windowsAmount).map(() => build(life, Window, cabin.holder)));
    const [first] = cabin.windows;
    if (!first) return;
    settle(train.game); // their sizes are those of the scene
    const { width, height } = first.window;
    // Half the windows, rounded up, must fit side by side. In a holder 600 wide, ten windows of
    // 150 need 750 and shrink to 0.8; six need 450 and keep their size, as the scale never exceeds
    // 1.
    const scale = Math.min(1, cabin.holder.width / (width * Math.ceil(board.windowsAmount / 2)));
    const places = windowPlaces(board.windowsAmount, cabin.holder, { width: width * scale, height: height * scale });
    for (const [i, { x, y }] of places.entries()) {
      const { window } = cabin.windows[i]!;
      changePlace(window, 'all', { at: [0, 0], offset: [x, y], scale });
      life.on(window.tapped, () => pick(i));
    }
  }

  // Draws one traveller: the charm if that was the result, even with rewards in the list, else the
  // first reward, else a sleeper. The holder is emptied first because the look at a new cabin has
  // already put somebody there.
  async function put(i: number, { result, rewards }: Found): Promise<void> {
    const [life, { behind }] = [cabins[now]!.life, cabins[now]!.windows[i]!];
    behind.disposeChildren();
    const [first] = rewards;
    if (!first || result === 'LUCKY_CHARM') await bindImage(life, `DoorsGame/${result === 'LUCKY_CHARM' ? 'charm' : 'sleeper'}`, behind);
    else await showReward(life, await build(life, SkuReward, behind), first);
  }

  const show = inTurn(host, async (_, board: PickGameBoard) => {
    // A new asset key or another number of windows means that the built windows are not those of
    // this board.
    if (shown !== boardAssetKey(board) || cabins[now]!.windows.length !== board.windowsAmount) await addWindows(now, board);
    await Promise.all(
      board.opened.map(async (one) => {
        const window = cabins[now]!.windows[one.window]?.window;
        if (!window || opened.has(one.window)) return;
        opened.add(one.window);
        await put(one.window, one);
        window.state = 'open';
      }),
    );
  });

  return {
    isOpen: (window: number): boolean => opened.has(window),
    doorOf: (window: number): SceneNode => cabins[now]!.windows[window]?.window ?? train,
    /** The cabin as it is. */
    show,
    async open(window: number, found: Found): Promise<void> {
      const door = cabins[now]!.windows[window]?.window;
      if (!door) return;
      opened.add(window);
      await put(window, found);
      const heard = found.result === 'LUCKY_CHARM' ? 'charm' : found.rewards.length > 0 ? 'found' : 'nobody';
      // The 'opens' animation ends in the same look as the state 'open' that `show` sets at once:
      // door at 0.13 of its width, traveller at scale 1.
      await host.animate(sound('DoorsGame/door'), play(door, 'opens'), sound(`DoorsGame/${heard}`), wait(260));
    },
    /** All doors of a new cabin stand open for a moment. Then a tunnel comes, and nobody knows who has gone where. */
    async showWhoIsOnBoard(board: PickGameBoard): Promise<void> {
      const { windows } = cabins[now]!;
      if (board.opened.length > 0 || windows.length === 0) return;
      // Takes the last entries if there are more than windows: of eight for six windows, the first
      // two are dropped. An empty entry becomes a sleeper.
      const laid = updateWindowsRewards(board.rewards, windows.length, board).slice(-windows.length);
      await Promise.all(laid.map((sku, i) => put(i, { result: 'REWARD', rewards: sku ? [sku] : [] })));
      for (const { window } of windows) window.state = 'open';
      await host.animate(wait(1500), play(train, 'tunnel'));
      // The doors close while the tunnel still covers the wagon, so nobody sees it happen.
      // `opened` stays empty throughout, which leaves all of them free to be picked.
      for (const { window } of windows) window.state = 'closed';
      await host.animate(play(train, 'light'));
    },
    async goToNextCabin(board: PickGameBoard): Promise<void> {
      const from = cabins[now]!.wagon;
      now = 1 - now;
      const to = cabins[now]!.wagon;
      // Must follow the switch of `now` and come before the roll, so that the arriving wagon
      // already has its windows.
      await addWindows(now, board);
      const { x } = from;
      Object.assign(to, { x: x + wayOut, visible: true });
      await host.animate(
        sound('DoorsGame/departs'),
        par(move(from, { x: x - wayOut }, 2200, cubic.inOut), move(to, { x }, 2200, cubic.inOut)),
      );
      // The wagon that left goes back to its old place unseen, ready to be the arriving one next
      // time. With x at 0 it had rolled to -1500 while the other came from 1500 to 0.
      Object.assign(from, { x, visible: false });
    },
  };
}

/** The whole train in small: ten cabins, of which those that are done stay behind. */
export function showCabins(row: SceneNode, { currentBoardId, currentActiveCabin }: PickGameBoard): void {
  // With ten cabins in a row, active cabin 13 and board id 14, this gives 3: cabins 0 to 2 are
  // done, cabin 3 is lit and reads 14, and the row counts from 11 to 20.
  const active = currentActiveCabin % cabinsInRow;
  for (const i of range(cabinsInRow)) {
    const cabin = row.find(`progressCabin${i}`)!;
    cabin.state = i < active ? 'done' : i === active ? 'now' : 'ahead';
    cabin.findAs(TextNode, `progressCabinTxt${i}`)!.text = String(currentBoardId - active + i);
  }
}
