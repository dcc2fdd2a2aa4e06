/**
 * The player lets ball after ball fall, until none is left:
 *
 *   sockets open ──tap──▶ the server says where it falls ──▶ it falls, pins light up ──▶ its bucket pays ──▶ sockets open
 *                                                                            └─ jackpot balls won: all of them fall at once
 */

import { sound } from '../../framework/motion/motion.ts';
import { orTellFailure } from '../../framework/popups/busy.ts';
import { showErrorPopup } from '../../framework/toolkit/popups.ts';
import type { Host } from '../../runtime/host.ts';
import type { Observable } from '../../runtime/observable.ts';
import { isRefusal } from '../../runtime/server.ts';
import { move, par, type Step, wait } from '../../runtime/steps.ts';
import type { PageOption } from '../../store/pages/api.ts';
import { getCoinsAmount } from '../../store/rewards/api.ts';
import type { PachinkoBoard } from './board.ts';
import {
  addWonBalls,
  afterDrop,
  afterJackpot,
  assignNetHits,
  buildBall,
  isJackpot,
  isRewardPin,
  type PachinkoBall,
  type PachinkoGameModel,
  wonJackpotBalls,
} from './model.ts';
import { ballPath, type Falling, jackpotPaths, loadPathsManifest, type PathsConfig, playPaths, scalePath } from './paths.ts';
import { PachinkoServer } from './server.ts';
import { bucketHeight, scale, socketHeight, socketPlaces } from './theme.ts';

/** One game while it is played. Everybody who changes it puts the new one here. */
export interface PachinkoGame {
  /** By which the player asked for it. A bought one is on the same board. */
  readonly boardId: string;
  readonly board: PachinkoBoard;
  model: PachinkoGameModel;
  paths: PathsConfig | undefined;
  /** Sells the nets. Its price stands on the board. */
  netsOption?: PageOption | undefined;
}

export async function loadPaths(host: Host, game: PachinkoGame): Promise<void> {
  game.paths = await loadPathsManifest(host, game.model);
}

const bucketX = ({ bucketsCount }: PachinkoGameModel, bucket: number) => ((bucket + 0.5) / (bucketsCount || 1) - 0.5) * 100;
const rewardPinsOf = ({ pins }: PachinkoGameModel) => pins.filter(isRewardPin).map(({ id }) => id);

/** False when the server refuses the ball. One whose answer got lost may be tried again, and falls as it did. */
async function dropBall(host: Host, game: PachinkoGame, socket: number): Promise<boolean> {
  const { board } = game;
  const place = game.model.balls.findIndex(({ dropped }) => !dropped);
  const asked = host.ask(PachinkoServer.dropBall, { gameId: game.model.gameId, ball: place, socket });
  const [answer] = await Promise.all([host.wait(asked.catch((error: unknown) => ({ error }))), host.animate(board.chooseSocket(socket))]);
  if ('error' in answer) {
    await showErrorPopup(host, { err: answer.error });
    return !isRefusal(answer.error);
  }
  const ball = buildBall(answer.droppedBall);
  const before = game.model;
  game.model = afterDrop(before, place, answer);
  board.setBalls(game.model);
  board.setBooster(game.model);
  const way = { from: { x: socketPlaces[socket]!, y: socketHeight }, to: { x: bucketX(before, ball.bucketIndex), y: bucketHeight } };
  const path = scalePath(ballPath(game.paths, socket, ball, rewardPinsOf(before), way), scale);
  await host.run(async (me) => {
    const { node, trail } = board.ball(me, ball.type);
    await me.animate(
      sound('Pachinko/drop'),
      playPaths([{ node, trail, path }], (_, { entryPoint, isJoin }) => isJoin || board.nodeCollided(entryPoint, ball)),
      () => board.hideRewardsOnPins(board.pinsWith(answer.pinRewards, ball)),
      board.hitBucketShields(ball),
      par(
        board.bucketWins(ball.bucketIndex, ball.type, getCoinsAmount(answer.bucketRewards)),
        board.triggerWinPegs(before, ball),
        board.raiseReward(game.model.totalCoinsReward),
      ),
    );
  });
  updateGoldenPegs(game, [ball]);
  return true;
}

/** Those that a ball has touched are used up. */
function updateGoldenPegs(game: PachinkoGame, balls: readonly PachinkoBall[]): void {
  const touched = new Set(balls.flatMap(({ pinHits }) => pinHits.map(({ id }) => id)));
  game.model = { ...game.model, goldenPegs: game.model.goldenPegs.map((peg) => ({ ...peg, isUsed: peg.isUsed || touched.has(peg.id) })) };
  game.board.updatePins(game.model);
}

const apartMs = 70;

/** Balls burst out of the drum. Each tells its pins and its bucket as it gets there. */
function shower(host: Host, game: PachinkoGame, balls: readonly PachinkoBall[]): Step<Host> {
  const { board, model } = game;
  const drum = model.pins.find(isJackpot) ?? { x: 0, y: 0 };
  const drop = (ball: PachinkoBall) => ({ from: { x: drum.x, y: drum.y }, to: { x: bucketX(model, ball.bucketIndex), y: bucketHeight } });
  const paths = jackpotPaths(game.paths, balls, rewardPinsOf(model), drop);
  const falling = balls.map((ball, i): Falling => {
    const { node } = board.ball(host, ball.type, false);
    node.alpha = 0; // until its turn comes
    return { node, path: scalePath(paths[i]!, scale), after: i * apartMs };
  });
  return playPaths(falling, (i, { entryPoint, isJoin }) => {
    const ball = balls[i]!;
    if (isJoin) return void (falling[i]!.node.alpha = 1);
    board.nodeCollided(entryPoint, ball);
    if (entryPoint.type !== 'Bucket') return;
    const { node } = falling[i]!;
    host.start((me) =>
      me.animate(
        par([board.hitBucketShields(ball), board.bucketWins(ball.bucketIndex, ball.type)], [wait(260), move(node, { alpha: 0 }, 160)]),
      ),
    );
  });
}

/** False when it could not be played, which the player has been told; the balls then wait on the server. */
async function playJackpot(host: Host, game: PachinkoGame): Promise<boolean> {
  const { board, model: won } = game;
  game.model = addWonBalls(won);
  board.setBalls(game.model);
  const asked = host.ask(PachinkoServer.playJackpot, { gameId: game.model.gameId });
  const shaking = host.animate(sound('Pachinko/jackpot'), () => board.shake(), wait(500));
  const [result] = await Promise.all([orTellFailure(host, host.wait(asked)), shaking]);
  if (!result) return false;
  const before = game.model;
  game.model = afterJackpot(won, result);
  const balls = assignNetHits(result.balls.map(buildBall));
  board.setBalls(game.model);
  board.setBooster(game.model);
  const reInit = result.pinsToReInit;
  await host.run((me) =>
    me.animate(shower(me, { ...game, model: before }, balls), board.raiseReward(game.model.totalCoinsReward), wait(300)),
  );
  updateGoldenPegs(game, balls);
  board.showRewardsOnPins(before.pins.filter(({ id }) => reInit.includes(id)));
  return true;
}

const checkAndPlayJackpot = async (host: Host, game: PachinkoGame): Promise<boolean> =>
  wonJackpotBalls(game.model) === 0 || playJackpot(host, game);

/** The nets over the buckets. They may also come later than they were paid. */
export interface Nets {
  /** They are on the server, and not yet on the board. */
  readonly haveCome: Observable<boolean>;
  buy(): Promise<unknown>;
  show(): Promise<unknown>;
}

/** All balls that the game has. Between two of them the player may buy nets. False when it can't go on now, or is refused. */
export async function dropBalls(host: Host, game: PachinkoGame, { haveCome, buy, show }: Nets): Promise<boolean> {
  const { board } = game;
  for (;;) {
    if (haveCome.value) {
      haveCome.value = false;
      await show();
    }
    if (!(await checkAndPlayJackpot(host, game))) return false; // also those that an earlier visit has won
    if (game.model.balls.every(({ dropped }) => dropped)) return true;
    board.openSockets(true);
    const [what, socket] = await host.choice({
      socket: board.socketSelected,
      booster: board.view.buyBooster.tapped,
      nets: haveCome.changed,
    });
    if (what !== 'socket') {
      board.openSockets(false);
      if (what === 'booster') await buy();
    } else if (!(await dropBall(host, game, socket as number))) return false;
  }
}
