import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { sound } from '../../../framework/motion/motion.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { build, button, counted, label, sceneView, states } from '../../../framework/views/view.ts';
import { MachineRightSlot, openMachine } from '../../../machine/api.ts';
import { leftPanel } from '../../../machine/left-side-bar/api.ts';
import { isSidePanelActive } from '../../../machine/side-panel/api.ts';
import { countdown, timeText } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { play } from '../../../runtime/steps.ts';
import { inTurn, shared } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { showGameRules } from '../../arena-games/kit/api.ts';
import { SlotSnakes } from './api.ts';
import { boardParts, type SnakesBoard, snakesBoard } from './board.ts';
import { jungle } from './look.ts';
import { FreeSpinsPopup, showFreeSpinsInProgressPopup, slotSnakeRewards } from './rewards.ts';
import { type BoardReward, CoinsCalculated, PinMoved, QuestionMarkUpgraded, SlotSnakesServer } from './server.ts';
import { SlotSnakeService } from './service.ts';

const log = logger('SlotSnakeMachineController', Category.FEATURE);
export const tutorialType = 'slot-snakes';

const Board = sceneView('SlotSnakesModule/game_0/sceneBoard.object', {
  ...boardParts,
  open: counted(button('boardBtn')),
  dice: states('dice', 'rests', 'rolls', 'calls'),
  diceText: label('diceTxt'),
  time: label('diceTimeTxt'),
});

const rules = {
  assetId: 'slot_snakes',
  title: 'snakes_title',
  theme: jungle,
  rules: [
    ['SlotSnakesModule/dice', 'snakes_rule1'],
    ['SlotSnakesModule/box', 'snakes_rule2'],
    ['SlotSnakesModule/bag', 'snakes_rule3'],
  ],
} as const;

interface Visit {
  readonly service: SlotSnakeService;
  /** While the player is in its machine. */
  board?: SnakesBoard | undefined;
}
const visits = perSession(() => new Map<number, Visit>());

/** Other players raise question marks, too, also while this one is elsewhere. */
function followOthers(host: Host): void {
  host.on(QuestionMarkUpgraded, ({ machineId, questionMark, isOwn }) => {
    const visit = host.get(visits).get(machineId);
    if (!visit || isOwn) return;
    if (visit.board) visit.board.onQmarkLevelUpdateByOtherUser(questionMark, true);
    else visit.service.updateModelByQMarkOtherUser(questionMark);
  });
}

/** Beside the reels, and while they turn: the dice roll every now and then, and the pawn walks. */
async function playSnakes(host: Host, into: SceneNode): Promise<void> {
  const { machine: machineId } = await openMachine(host);
  const { board: initial, rollEveryMs } = await host.ask(SlotSnakesServer.board, { machineId });
  if (!initial) return;
  const all = host.get(visits);
  const visit: Visit = all.get(machineId) ?? { service: new SlotSnakeService(initial) };
  all.set(machineId, visit);
  const { service } = visit;
  service.setInitBoardData(initial);

  const view = await build(host, Board, into);
  const board = snakesBoard(host, view, service);
  const rewards = slotSnakeRewards(host, () => board.pawn);
  visit.board = board;
  host.own(() => {
    log.info('RemoveBoardView. _flowIsPlaying = false');
    visit.board = undefined;
    service.updateCurrentModelByNew();
  });
  board.addPawn();
  await board.updateViewByNewBoard();

  const rollsAt = () => service.stored.dicesRollingTimestamp + rollEveryMs;
  countdown(host, {
    to: rollsAt,
    tick(left) {
      view.time.text = left > 0 ? timeText(left, { timeFormat: 'mm:ss' }) : words(host, 'snakes_spin');
      if (view.dice.settled || left === 0) view.dice.state = left > 0 ? 'rests' : 'calls';
    },
  });

  /** Messages may come late, twice, or not at all: the server knows where the pin is. */
  const catchUp = shared(host, async (me) => {
    const { board: now } = await me.ask(SlotSnakesServer.board, { machineId });
    const { boardId, pinPosition } = service.stored;
    if (!now || (now.boardId === boardId && now.pinPosition === pinPosition)) return;
    service.setInitBoardData(now);
    await board.forceUpdateBoard();
  });
  const seen = new Set<string>();
  const give = async (reward: BoardReward) => {
    if (seen.has(reward.bonusId)) return;
    seen.add(reward.bonusId);
    if (reward.kind === 'BOARD') rewards.keepBoardReward(reward);
    await interrupt(host, { rank: 'reward', in: ['GAME'] }, (me) =>
      reward.kind === 'BOARD' ? rewards.tryRewardBoardPrize(me) : rewards.reward(me, reward),
    );
  };
  const inOrder = inTurn(host, (_, step: () => Promise<unknown>) => step());

  host.on(PinMoved, (move) => {
    if (move.machineId !== machineId) return;
    return inOrder(async () => {
      const isNext = service.hearMove(move, move.dicesRollingTimestamp, move.newBoard);
      if (!isNext) await catchUp();
      else {
        const reached = move.connector.from >= 0 ? move.connector.from : move.newPinPosition;
        view.diceText.text = String(reached - move.previousPinPosition);
        await host.animate(sound('SlotSnakesModule/dice'), play(view.dice, 'rolls'));
        await board.runPawn();
      }
      for (const reward of move.rewards) await give(reward);
      if (isNext && move.freeSpins) {
        service.setFreeSpins(true);
        await interrupt(host, { rank: 'reward', in: ['GAME'] }, (me) => me.show(FreeSpinsPopup, move.freeSpins!));
      }
      if (!service.newBoardModel) return;
      service.updateCurrentModelByNew();
      await board.updateViewByNewBoard();
    });
  });
  host.on(QuestionMarkUpgraded, ({ machineId: where, questionMark, isOwn }) => {
    if (where !== machineId || !isOwn) return;
    return inOrder(async () => {
      service.upgradedQMark = questionMark;
      await board.showLevelUp();
      host.publish(SlotSnakes.levelUpFinished, true);
    });
  });
  host.on(CoinsCalculated, ({ machineId: where, reward }) => {
    if (where !== machineId) return;
    if (reward.kind === 'FREE_SPINS') service.setFreeSpins(false);
    return inOrder(() => give(reward));
  });
  host.on(view.open.tapped, () => (service.boardModel.freeSpinsStarted ? showFreeSpinsInProgressPopup(host) : showGameRules(host, rules)));
  await tutorial(host, tutorialType, 'Local', [{ text: words(host, 'snakes_tutorial'), highlight: ['snakesWindow'] }]);
}

/** Players without the side panel have the board in their older side bar. */
const besideReels = (host: Host) =>
  isSidePanelActive(host)
    ? fill(MachineRightSlot, playSnakes, -3)(host)
    : leftPanel({ type: 'SNAKE_AND_LADDER', icon: 'SlotSnakesModule/snake-head', content: playSnakes })(host);

export default feature({ always: [followOthers], game: [besideReels] });
