import type { AreaNode } from '../../../engine/input/area.ts';
import { byHand, type SceneNode } from '../../../engine/nodes/node.ts';
import { build, holder, picture, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { clamp, range } from '../../../runtime/numbers.ts';
import { showReward } from '../../../store/rewards/api.ts';
import {
  type BoardGameInfo,
  type BoardMoveResult,
  boardItem,
  type Leg,
  legsOf,
  onResize,
  putConnector,
  placeOnBoard,
  standAt,
  walk,
} from '../board-games/api.ts';
import { putThing } from '../kit/api.ts';
import { type Carpet, carpetOf } from './game.ts';
import { cellSize } from './look.ts';

const UserItem = sceneView('SnlGame/Board/sceneUserItem.object', {
  root: holder('userItem'),
  photo: picture('photoHolder'),
  item: states('item', 'rests', 'play_one_step_sound', 'move_user_item'),
});
const Find = sceneView('SnlGame/Board/sceneFind.object', { root: holder('find'), icon: holder('rewardIcon') });

/** Of the size that squares have if they fill the window from side to side. */
const leastShare = 0.72;

/** Field by field, and then along the rope or snake that the server names. */
export const wayOf = ({ boardState }: BoardGameInfo, { startPosition, movesResult, jumpCells }: BoardMoveResult): Leg[] =>
  legsOf(startPosition, movesResult, boardState.columnsQuantity * boardState.rowsQuantity - 1, jumpCells);

/** A carpet with the peacock on it. It is as wide as its window, and as much of it is seen as there is room for. */
export async function carpetBoard(host: Host, scrollArea: AreaNode, carpet: SceneNode, avatarUrl: string) {
  const { root: pawn, photo, item } = await build(host, UserItem, carpet);
  const user = boardItem(pawn, cellSize);
  pawn.order = 1; // in front of all that comes later
  let drawn = host.child();
  let woven: Carpet = { jumps: [], prizes: [] };
  let shown: BoardGameInfo | undefined;
  let key = '';

  if (avatarUrl) photo.picture = avatarUrl;
  const size = () => ({ width: shown?.boardState.columnsQuantity ?? 1, height: shown?.boardState.rowsQuantity ?? 1 });
  const middleOf = (cell: number) => {
    const { column, row } = placeOnBoard(cell, size());
    return { x: (column + 0.5) * cellSize, y: (row + 0.5) * cellSize };
  };
  /** All of the carpet is seen, unless its squares would be much smaller than they could be. */
  const scale = () => {
    const [across, along] = [scrollArea.width / (size().width * cellSize), scrollArea.height / (size().height * cellSize)];
    return Math.max(leastShare * across, Math.min(across, along));
  };
  /** The finger pushes the carpet where not all of it is seen; a smaller one lies in the middle. */
  const updateScrollTouch = () => {
    const [width, height] = [size().width * cellSize * scale(), size().height * cellSize * scale()];
    carpet.layout = byHand;
    carpet.scale = scale();
    carpet.x = Math.max(0, (scrollArea.width - width) / 2);
    carpet.y = Math.max(0, (scrollArea.height - height) / 2);
    scrollArea.contentSize = { width: Math.max(scrollArea.width, width), height: Math.max(scrollArea.height, height) };
  };
  const follow = ({ y }: { readonly y: number }) => {
    const hidden = Math.max(0, size().height * cellSize * scale() - scrollArea.height);
    scrollArea.contentOffset = { x: 0, y: clamp(y * scale() - scrollArea.height / 2, 0, hidden) };
  };
  host.on(user.positionUpdate, follow);

  async function render(info: BoardGameInfo): Promise<void> {
    drawn.end();
    const me = (drawn = host.child());
    woven = await carpetOf(me, info);
    const { width, height } = size();
    const last = width * height - 1;
    for (const cell of range(last + 1)) {
      const { column, row } = placeOnBoard(cell, size());
      putThing(me, carpet, `SnlGame/cell-${cell === last ? 'goal' : (column + row) % 2}`, middleOf(cell));
    }
    for (const { from, to } of woven.jumps) {
      const way = to > from ? 'rope' : 'snake';
      putConnector(me, carpet, `SnlGame/${way}`, middleOf(from), middleOf(to));
      putThing(me, carpet, `SnlGame/${way}-start`, middleOf(from));
    }
    for (const { cell, rewards } of woven.prizes) {
      if (cell <= info.userState.position || !rewards[0]) continue;
      const find = await build(me, Find, carpet);
      standAt(find.root, middleOf(cell), cellSize * 0.7);
      me.start(() => showReward(me, find, rewards[0]!));
    }
  }

  async function show(info: BoardGameInfo): Promise<void> {
    shown = info;
    const now = JSON.stringify([info.boardState, scrollArea.width, scrollArea.height]);
    if (now !== key) {
      key = now;
      await render(info);
    }
    updateScrollTouch();
    user.position = middleOf(info.userState.position);
  }
  onResize(host, scrollArea, () => shown && host.start(() => show(shown!)));

  return {
    pawn,
    updateScrollTouch,
    show,
    /** The peacock struts from field to field; ropes and snakes carry it. */
    run: (way: readonly Leg[]): Promise<void> =>
      walk(
        host,
        user,
        way,
        {
          middleOf,
          hopMs: 230,
          hopHeight: 26,
          carryMs: 2.4,
          sounds: { hop: 'SnlGame/step', up: 'SnlGame/rope', down: 'SnlGame/snake' },
        },
        ({ isCarried }) => void (item.state = isCarried ? 'move_user_item' : 'play_one_step_sound'),
      ),
  };
}
