import type { SceneNode } from '../../../engine/nodes/node.ts';
import { onResize } from '../../../framework/views/nodes.ts';
import { build, holder, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { showReward } from '../../../store/rewards/api.ts';
import {
  type BoardGameFullInfo,
  type BoardPlayResult,
  boardItem,
  getActiveBoard,
  type Leg,
  legsOf,
  putConnector,
  standAt,
  walk,
} from '../board-games/api.ts';
import { putThing } from '../kit/api.ts';
import { spiral } from './theme.ts';

const place = { root: holder('tile') };
const Tiles = {
  /** Its prize is the player's already. */
  checkmark: sceneView('SnlV2/Arena/sceneTileCheckmark.object', place),
  questionmark: sceneView('SnlV2/Arena/sceneTileQuestionmark.object', { ...place, icon: holder('rewardIcon') }),
  rocket: sceneView('SnlV2/Arena/sceneTileRocket.object', place),
};

type Structure = BoardGameFullInfo['boardStructure'];
export const lastCell = ({ columns, rows }: Structure): number => columns * rows - 1;

/** Field by field, and along the rocket or worm that starts on the last one. A shield holds a worm off. */
export function wayOf(structure: Structure, { startPosition, wedge, boosters }: BoardPlayResult): Leg[] {
  const moves = wedge.value * Math.max(1, boosters.moveMultiplier);
  const last = lastCell(structure);
  const landed = Math.min(startPosition + moves, last);
  const jump = structure.jumps.find(({ from }) => from === landed);
  const isHeldOff = boosters.shieldUsed && jump !== undefined && jump.to < landed;
  return legsOf(startPosition, moves, last, jump && !isHeldOff ? [jump.to] : []);
}
/** The rabbit has reached the middle, and all that the roll has paid is for that. */
export const isCrossed = (structure: Structure, result: BoardPlayResult): boolean =>
  wayOf(structure, result).at(-1)?.cell === lastCell(structure);
export const isBitten = (way: readonly Leg[]): boolean => way.some(({ cell, isCarried }, i) => isCarried && cell < way[i - 1]!.cell);

const [tileSize, pawnSize] = [76, 96];

/** A spiral of stars, as large as the node that it is in, with the rabbit on its way to the middle. */
export function galaxyBoard(host: Host, into: SceneNode, pawnHolder: SceneNode) {
  const pawn = boardItem(pawnHolder, pawnSize);
  let drawn = host.child();
  let galaxy = '';
  let size = '';
  let middles = [{ x: 0, y: 0 }];
  const middleOf = (cell: number) => middles[Math.min(cell, middles.length - 1)]!;
  const sizeOf = (structure: Structure) => Math.min(1, 34 / lastCell(structure));
  /** Where the rabbit has come down in this galaxy. It has only flown past the other stars behind it. */
  const landedOn = new Set<number>();
  const tiles = new Map<number, { readonly look: string; readonly host: Host }>();

  function render({ boardStructure: structure }: BoardGameFullInfo): void {
    drawn.end();
    const me = (drawn = host.child());
    tiles.clear();
    const last = lastCell(structure);
    middles = spiral(last + 1, into.width - tileSize, into.height - tileSize).map(({ x, y }) => ({
      x: x + into.width / 2,
      y: y + into.height / 2,
    }));
    const scale = sizeOf(structure);
    for (const cell of range(last)) putThing(me, into, `SnlV2/star-${cell % 3}`, { ...middleOf(cell), scale });
    putThing(me, into, 'SnlV2/goal', { ...middleOf(last), scale: 0.78 }); // clear of the stars round it
    for (const { from, to } of structure.jumps) {
      const isWorm = to < from;
      putConnector(me, into, `SnlV2/${isWorm ? 'worm' : 'trail'}`, middleOf(from), middleOf(to));
      if (isWorm) putThing(me, into, 'SnlV2/worm-head', middleOf(from));
    }
    for (const { from, to } of structure.jumps)
      if (to > from) me.start(async () => standAt((await build(me, Tiles.rocket, into)).root, middleOf(from), tileSize * scale));
  }

  /** Prizes that wait in front of the rabbit, and marks where it has found one. Only what has changed is drawn anew. */
  function showPrizes({ boardStructure: structure, userState: { position } }: BoardGameFullInfo): void {
    const prizes = new Map(structure.prizes.map(({ cell, rewards: [reward] }) => [cell, reward]));
    for (const cell of range(lastCell(structure))) {
      const reward = cell > position ? prizes.get(cell) : undefined;
      const look = reward ? JSON.stringify(reward) : prizes.has(cell) && landedOn.has(cell) ? 'found' : '';
      const before = tiles.get(cell);
      if ((before?.look ?? '') === look) continue;
      before?.host.end();
      const me = drawn.child();
      tiles.set(cell, { look, host: me });
      const put = (tile: SceneNode) => standAt(tile, middleOf(cell), tileSize * sizeOf(structure));
      me.start(async () => {
        if (look === 'found') return put((await build(me, Tiles.checkmark, into)).root);
        if (!reward) return undefined;
        const tile = await build(me, Tiles.questionmark, into);
        put(tile.root);
        return showReward(me, tile, reward);
      });
    }
  }

  let shown: BoardGameFullInfo | undefined;
  onResize(host, into, () => shown && show(shown));
  function show(info: BoardGameFullInfo): void {
    const { columns, rows, jumps } = info.boardStructure;
    const nowIn = JSON.stringify([info.challengeId, getActiveBoard(info)?.stageNumber, columns, rows, jumps]);
    const nowSize = `${into.width} ${into.height}`;
    if (nowIn !== galaxy) landedOn.clear();
    if (nowIn !== galaxy || nowSize !== size) render(info);
    [shown, galaxy, size] = [info, nowIn, nowSize];
    landedOn.add(info.userState.position);
    showPrizes(info);
    pawn.position = middleOf(info.userState.position);
  }

  return {
    pawn: pawnHolder,
    show,
    /** In long, slow bounds, as one hops where hardly anything weighs. */
    hop: (way: readonly Leg[]): Promise<void> =>
      walk(host, pawn, way, {
        middleOf,
        hopMs: 330,
        hopHeight: 46,
        carryMs: 3,
        sounds: { hop: 'SnlV2/hop', up: 'SnlV2/rocket', down: 'SnlV2/worm' },
      }),
  };
}
