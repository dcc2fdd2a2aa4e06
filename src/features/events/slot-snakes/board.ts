import { curves } from '../../../engine/actions/easing.ts';
import { settle } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { SpriteNode } from '../../../engine/nodes/sprite.ts';
import type { Vector2D } from '../../../engine/nodes/values.ts';
import { pulse, sound } from '../../../framework/motion/motion.ts';
import { build, holder, label, sceneView, type View } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { clamp, range } from '../../../runtime/numbers.ts';
import { move, par, type Step, tween } from '../../../runtime/steps.ts';
import { placeOnBoard, standAt } from '../../arena-games/board-games/api.ts';
import { putThing } from '../../arena-games/kit/api.ts';
import { type PawnStep, pawnPath } from './model.ts';
import type { CellConnector, MachineBoardState, QuestionMark } from './server.ts';
import type { SlotSnakeService } from './service.ts';
import { cellSize, itemSize } from './theme.ts';

const log = logger('SlotSnakeBoardController', Category.FEATURE);

const ONE_JUMP_TIME = 260;
/** Snakes and ladders carry the pawn as fast as it jumps, for each cell that they reach over. */
const SIMPLE_CELL_DURATION_MULTIPLIER = 1;
const hop = 22;
/** Units that the drawn snake and ladder are long. */
const connectorLength = 200;

export const boardParts = {
  window: holder('snakesWindow'),
  cells: holder('cells'),
  marks: holder('marks'),
  pawnItemHolder: holder('pawnItemHolder'),
  board: holder('board'),
};
const Mark = sceneView('SlotSnakesModule/game_0/items/sceneQuestionMark.object', {
  level: label('levelTxt'),
  root: holder('questionMark'),
});
const MoneyBag = sceneView('SlotSnakesModule/game_0/items/sceneMoneyBag.object', { root: holder('moneyBag') });

/** What the player sees of the board, with the pawn on it. */
export function snakesBoard(host: Host, view: View<typeof boardParts>, service: SlotSnakeService) {
  let drawn = host.child();
  let pawn: SpriteNode | undefined;
  const marks = new Map<number, View<(typeof Mark)['parts']>>();

  /** In a low window the board lies on its side, and the way begins on the left. */
  const isLying = () => view.window.width > view.window.height;
  const middleOf = (cell: number) => {
    const { column, row } = placeOnBoard(cell, service.boardModel);
    const [x, y] = isLying() ? [service.boardModel.height - 1 - row, column] : [column, row];
    return { x: (x + 0.5) * cellSize, y: (y + 0.5) * cellSize };
  };
  /**
   * The board is as wide as its window, and as much of it is seen as there is room for. Rather than without its goal it is a little
   * smaller.
   */
  const autoScrollTo = ({ x, y }: Vector2D) => {
    const { window, board } = view;
    const [across, along] = isLying() ? [window.height, window.width] : [window.width, window.height];
    const [width, length] = [service.boardModel.width * cellSize, service.boardModel.height * cellSize];
    const [asWide, whole] = [across / width, along / length];
    const scale = whole > 0.8 * asWide ? Math.min(asWide, whole) : asWide;
    const beside = (across - width * scale) / 2;
    const hidden = length * scale - along;
    const moved = hidden < 0 ? -hidden / 2 : -clamp((isLying() ? x : y) * scale - along / 2, 0, hidden);
    Object.assign(board, { scale }, isLying() ? { x: moved, y: beside } : { x: beside, y: moved });
  };
  const stand = (item: SceneNode, cell: number) => standAt(item, middleOf(cell), itemSize);
  const updatePawnPosition = (cell: number) => {
    if (!pawn) return log.error('_pawnAnimation == null');
    Object.assign(pawn, middleOf(cell));
    autoScrollTo(pawn);
  };

  const renderConnector = (me: Host, { from, to }: CellConnector) => {
    const [low, high] = [middleOf(Math.min(from, to)), middleOf(Math.max(from, to))];
    const [x, y] = [high.x - low.x, high.y - low.y];
    const angle = (Math.atan2(y, x) * 180) / Math.PI + 90;
    const thing = putThing(me, view.cells, `SlotSnakesModule/${to > from ? 'ladder' : 'snake'}`, {
      x: (low.x + high.x) / 2,
      y: (low.y + high.y) / 2,
      angle,
    });
    thing.scaleY = Math.hypot(x, y) / connectorLength;
  };
  async function renderQMarks(me: Host, all: readonly QuestionMark[]): Promise<void> {
    marks.clear();
    for (const { position, level } of all) {
      const mark = await build(me, Mark, view.marks);
      stand(mark.root, position);
      mark.level.text = String(level);
      marks.set(position, mark);
    }
  }
  const showLevelUpImmediately = ({ position, level }: QuestionMark) => {
    const mark = marks.get(position);
    if (mark) mark.level.text = String(level);
  };

  /** Cells, ladders and snakes, then the pawn, then what is hidden. */
  async function render(): Promise<void> {
    drawn.end();
    const me = (drawn = host.child());
    settle(view.board.game); // its window may have just come
    const { width, height, cellConnectors, questionMarks, pinPosition }: MachineBoardState = service.boardModel;
    const last = width * height - 1;
    for (const cell of range(last + 1)) {
      const { column, row } = placeOnBoard(cell, service.boardModel);
      putThing(me, view.cells, `SlotSnakesModule/cell-${cell === last ? 'goal' : (column + row) % 2}`, middleOf(cell));
    }
    for (const connector of [...cellConnectors.filter(({ from, to }) => to > from), ...cellConnectors.filter(({ from, to }) => to < from)])
      renderConnector(me, connector);
    updatePawnPosition(pinPosition);
    stand((await build(me, MoneyBag, view.marks)).root, last);
    await renderQMarks(me, questionMarks);
  }

  const goTo = async ({ cell, isCarried }: PawnStep, onOneCellPassed: (step: PawnStep) => unknown) => {
    const [target, from] = [middleOf(cell), { x: pawn!.x, y: pawn!.y }];
    const far = isCarried ? Math.hypot(target.x - from.x, target.y - from.y) / cellSize : 1;
    await host.animate(
      tween(ONE_JUMP_TIME * SIMPLE_CELL_DURATION_MULTIPLIER * far, (part) => {
        const eased = curves.out(part);
        const x = from.x + (target.x - from.x) * eased;
        const y = from.y + (target.y - from.y) * eased - (isCarried ? 0 : hop * Math.sin(Math.PI * part));
        Object.assign(pawn!, { x, y });
        autoScrollTo({ x, y });
      }),
    );
    onOneCellPassed({ cell, isCarried });
  };

  return {
    addPawn(): void {
      pawn = putThing(host, view.pawnItemHolder, 'SlotSnakesModule/pawn', { x: 0, y: 0 });
    },
    updateViewByNewBoard: render,
    /** Anew from what the server has told. */
    async forceUpdateBoard(): Promise<void> {
      service.updateModelByStoredData();
      await render();
    },
    /** Where the pawn has gone; nothing when it has stayed. */
    async runPawn(): Promise<number | undefined> {
      if (!pawn || !service.pinUpdatedData) return undefined;
      const path = pawnPath(service.pinUpdatedData);
      const reached = service.updatePinOnRunFlow();
      if (path.length === 0) return undefined;
      for (const step of path)
        await goTo(step, ({ isCarried }) => host.start((me) => me.animate(sound(`SlotSnakesModule/${isCarried ? 'slide' : 'hop'}`))));
      return reached;
    },
    roll: (dice: Step<Host>): Promise<void> => host.animate(sound('SlotSnakesModule/dice'), dice),
    onQmarkLevelUpdateByOtherUser(questionMark: QuestionMark): void {
      service.updateModelByQMarkOtherUser(questionMark);
      updatePawnPosition(service.boardModel.pinPosition);
      showLevelUpImmediately(questionMark);
    },
    async showLevelUp(): Promise<void> {
      const mark = service.upgradedQMark;
      if (!mark) return log.error('There are no new qmark');
      service.updateModelByUpgradedQmark();
      const shown = marks.get(mark.position);
      if (!shown) return log.error('_qmarkAnimation == null');
      autoScrollTo(middleOf(mark.position));
      showLevelUpImmediately(mark);
      await host.animate(sound('SlotSnakesModule/level'), par(pulse(shown.root, 1.5), move(shown.root, { alpha: 1 }, 400)));
    },
    get pawn(): SceneNode {
      return pawn!;
    },
  };
}
