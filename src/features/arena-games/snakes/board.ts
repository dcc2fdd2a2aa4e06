import type { AreaNode } from '../../../engine/input/area.ts';
import { layOut } from '../../../engine/layout/layout.ts';
import { byHand, SceneNode } from '../../../engine/nodes/node.ts';
import { onResize } from '../../../framework/views/nodes.ts';
import { PictureHolder } from '../../../framework/views/pictures.ts';
import { build, holder, label, picture, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { clamp, range } from '../../../runtime/numbers.ts';
import { getRewardAmount, showReward, SkuId } from '../../../store/rewards/api.ts';
import {
  type BoardGameInfo,
  type BoardMoveResult,
  boardItem,
  type Leg,
  legsOf,
  putConnector,
  placeOnBoard,
  standAt,
  walk,
} from '../board-games/api.ts';
import { putThing } from '../kit/api.ts';
import { type Carpet, carpetOf } from './game.ts';
import { cellSize, frameWidth } from './theme.ts';

const UserItem = sceneView('SnlGame/Board/sceneUserItem.object', {
  root: holder('userItem'),
  photo: picture('photoHolder'),
  item: states('item', 'rests', 'play_one_step_sound', 'move_user_item'),
});
const Find = sceneView('SnlGame/Board/sceneFind.object', { root: holder('find'), icon: holder('rewardIcon'), more: label('findTxt') });

/** Of squares on a picture that the operators have for the carpet. */
const squareAlpha = 0.4;

/** Of the size that squares have if they fill the window from side to side. */
const leastShare = 0.72;

/** Field by field, and then along the rope or snake that the server names. Without a start it begins where the player stands. */
export const wayOf = ({ boardState, userState }: BoardGameInfo, { startPosition, movesResult, jumpCells }: BoardMoveResult): Leg[] =>
  legsOf(
    startPosition < 0 ? userState.position : startPosition,
    movesResult,
    boardState.columnsQuantity * boardState.rowsQuantity - 1,
    jumpCells,
  );

/** The peacock has reached the treasure at the end. */
export const isCrossed = (info: BoardGameInfo, result: BoardMoveResult): boolean =>
  wayOf(info, result).at(-1)?.cell === info.boardState.columnsQuantity * info.boardState.rowsQuantity - 1;

interface CarpetPlace {
  /** All the room that there is. */
  readonly window: SceneNode;
  readonly frame: SceneNode;
  readonly scrollArea: AreaNode;
  readonly carpet: SceneNode;
}

/** A carpet with the peacock on it. It is as large as its window allows, and its frame lies close around it. */
export async function carpetBoard(host: Host, { window, frame, scrollArea, carpet }: CarpetPlace, avatarUrl: string) {
  const { root: pawn, photo, item } = await build(host, UserItem, carpet);
  const user = boardItem(pawn, cellSize);
  pawn.order = 1; // in front of all that comes later
  let drawn = host.child();
  let woven: Carpet = { jumps: [], prizes: [], picture: undefined };
  let squares: readonly SceneNode[] = [];
  const finds = new Map<number, SceneNode>();
  let shown: BoardGameInfo | undefined;
  let key = '';

  if (avatarUrl) photo.picture = avatarUrl;
  const size = () => ({ width: shown?.boardState.columnsQuantity ?? 1, height: shown?.boardState.rowsQuantity ?? 1 });
  const middleOf = (cell: number) => {
    const { column, row } = placeOnBoard(cell, size());
    return { x: (column + 0.5) * cellSize, y: (row + 0.5) * cellSize };
  };
  const room = () => ({ width: window.width - 2 * frameWidth, height: window.height - 2 * frameWidth });
  /** All of the carpet is seen, unless its squares would be much smaller than they could be. */
  const scale = () => {
    const [across, along] = [room().width / (size().width * cellSize), room().height / (size().height * cellSize)];
    return Math.max(leastShare * across, Math.min(across, along));
  };
  /** The finger pushes the carpet where not all of it is seen. */
  const updateScrollTouch = () => {
    const [width, height] = [size().width * cellSize * scale(), size().height * cellSize * scale()];
    const seen = Math.min(height, room().height);
    frame.layout = carpet.layout = byHand;
    frame.place(window.width / 2, window.height / 2, width + 2 * frameWidth, seen + 2 * frameWidth);
    layOut(frame);
    carpet.scale = scale();
    scrollArea.contentSize = { width, height };
    scrollArea.clip = height > seen; // a peacock at the edge spreads its fan over the frame
  };
  const follow = ({ y }: { readonly y: number }) => {
    const hidden = Math.max(0, size().height * cellSize * scale() - scrollArea.height);
    scrollArea.contentOffset = { x: 0, y: clamp(y * scale() - scrollArea.height / 2, 0, hidden) };
  };
  host.on(user.positionUpdate, follow);

  /** Lies below the squares, which let it through once it has come. */
  async function putPicture(me: Host, address: string): Promise<void> {
    const [width, height] = [size().width * cellSize, size().height * cellSize];
    const ground = me.own(new SceneNode(carpet.game));
    carpet.add(ground);
    ground.layout = byHand;
    ground.place(width / 2, height / 2, width, height);
    const hasCome = await new PictureHolder(me, ground, 'pan').load(address);
    for (const square of hasCome ? squares : []) square.alpha = squareAlpha;
  }
  function putJump(me: Host, { from, to }: Carpet['jumps'][number]): void {
    const way = to > from ? 'rope' : 'snake';
    const putWay = () => putConnector(me, carpet, `SnlGame/${way}`, middleOf(from), middleOf(to));
    if (way === 'snake') putWay();
    putThing(me, carpet, `SnlGame/${way}-start`, middleOf(from));
    if (way === 'rope') putWay(); // out of its basket
  }
  async function render(info: BoardGameInfo): Promise<void> {
    drawn.end();
    finds.clear();
    const me = (drawn = host.child());
    woven = await carpetOf(me, info);
    const { width, height } = size();
    const last = width * height - 1;
    const { picture } = woven;
    if (picture) me.start(() => putPicture(me, picture));
    squares = range(last + 1).map((cell) => {
      const { column, row } = placeOnBoard(cell, size());
      return putThing(me, carpet, `SnlGame/cell-${cell === last ? 'goal' : (column + row) % 2}`, middleOf(cell));
    });
    for (const jump of woven.jumps) putJump(me, jump);
    for (const {
      cell,
      rewards: [reward],
    } of woven.prizes) {
      if (!reward) continue;
      const find = await build(me, Find, carpet);
      finds.set(cell, find.root);
      standAt(find.root, middleOf(cell), cellSize * 0.7);
      if (reward.skuId === SkuId.BOARD_GAME_MULTIPLIER) find.more.text = `+${getRewardAmount([reward], reward.skuId)}%`;
      else me.start(() => showReward(me, find, reward));
    }
  }
  /** Operators may not have told of all ropes and snakes. Those that carry the player are seen from then on. */
  function putUnknownJumps(way: readonly Leg[]): void {
    for (const [i, { cell: to, isCarried }] of way.entries()) {
      const from = way[i - 1]?.cell;
      if (!isCarried || from === undefined || woven.jumps.some((jump) => jump.from === from && jump.to === to)) continue;
      woven.jumps.push({ from, to });
      putJump(drawn, { from, to });
    }
  }

  async function show(info: BoardGameInfo): Promise<void> {
    shown = info;
    const { stageNumber, columnsQuantity, rowsQuantity, assetId } = info.boardState;
    const now = JSON.stringify([info.challengeId, stageNumber, columnsQuantity, rowsQuantity, assetId]);
    if (now !== key) {
      key = now;
      await render(info);
    }
    for (const [cell, find] of finds) find.hidden = cell <= info.userState.position;
    updateScrollTouch();
    user.position = middleOf(info.userState.position);
  }
  onResize(host, window, () => shown && host.start(() => show(shown!)));

  return {
    pawn,
    show,
    /** The peacock struts from field to field; ropes and snakes carry it. */
    run(way: readonly Leg[]): Promise<void> {
      putUnknownJumps(way);
      return walk(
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
      );
    },
  };
}
