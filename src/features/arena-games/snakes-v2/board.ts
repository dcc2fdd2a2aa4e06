import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, holder, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { showReward } from '../../../store/rewards/api.ts';
import {
  type BoardGameFullInfo,
  type BoardPlayResult,
  boardItem,
  type Leg,
  legsOf,
  onResize,
  putConnector,
  standAt,
  walk,
} from '../board-games/api.ts';
import { putThing } from '../kit/api.ts';
import { spiral } from './look.ts';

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
export const isBitten = (way: readonly Leg[]): boolean => way.some(({ cell, isCarried }, i) => isCarried && cell < way[i - 1]!.cell);

const [tileSize, pawnSize] = [76, 96];

/** A spiral of stars, as large as the node that it is in, with the rabbit on its way to the middle. */
export function galaxyBoard(host: Host, into: SceneNode, pawnHolder: SceneNode) {
  const pawn = boardItem(pawnHolder, pawnSize);
  let drawn = host.child();
  let key = '';
  let middles = [{ x: 0, y: 0 }];
  const middleOf = (cell: number) => middles[Math.min(cell, middles.length - 1)]!;

  async function render({ boardStructure: structure, userState: { position } }: BoardGameFullInfo): Promise<void> {
    drawn.end();
    const me = (drawn = host.child());
    const last = lastCell(structure);
    middles = spiral(last + 1, into.width - tileSize, into.height - tileSize).map(({ x, y }) => ({
      x: x + into.width / 2,
      y: y + into.height / 2,
    }));
    const scale = Math.min(1, 34 / last);
    for (const cell of range(last)) putThing(me, into, `SnlV2/star-${cell % 3}`, { ...middleOf(cell), scale });
    putThing(me, into, 'SnlV2/goal', middleOf(last));
    for (const { from, to } of structure.jumps) {
      const isWorm = to < from;
      putConnector(me, into, `SnlV2/${isWorm ? 'worm' : 'trail'}`, middleOf(from), middleOf(to));
      if (isWorm) putThing(me, into, 'SnlV2/worm-head', middleOf(from));
    }
    const put = (cell: number, tile: SceneNode) => standAt(tile, middleOf(cell), tileSize * scale);
    await Promise.all([
      ...structure.jumps.filter(({ from, to }) => to > from).map(async ({ from }) => put(from, (await build(me, Tiles.rocket, into)).root)),
      ...structure.prizes.map(async ({ cell, rewards: [reward] }) => {
        if (cell <= position) return put(cell, (await build(me, Tiles.checkmark, into)).root);
        const tile = await build(me, Tiles.questionmark, into);
        put(cell, tile.root);
        return reward && showReward(me, tile, reward);
      }),
    ]);
  }

  let shown: BoardGameFullInfo | undefined;
  onResize(host, into, () => shown && host.start(() => show(shown!)));
  async function show(info: BoardGameFullInfo): Promise<void> {
    shown = info;
    const { boardStructure, userState, challengeId } = info;
    const passed = boardStructure.prizes.filter(({ cell }) => cell <= userState.position).length;
    const now = JSON.stringify([challengeId, boardStructure, passed, into.width, into.height]);
    if (now !== key) {
      key = now;
      await render(info);
    }
    pawn.position = middleOf(userState.position);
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
