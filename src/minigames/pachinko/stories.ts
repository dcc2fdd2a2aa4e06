/*
 * Puts a player into chosen states of a pachinko board and names, for each, what to tap and which
 * element is then to be seen. `board` turns a situation into a function that changes the player,
 * so most stories differ only in its arguments. `singleOffer` switches flags off before it does
 * the same, while `offered` opens the question directly, without a held board. The table at the
 * end joins these with taps and elements.
 */
import { tutorialsOf } from '../../features/shared/tutorial/stand-in.ts';
import type { Host } from '../../runtime/host.ts';
import { switchFor } from '../../stand-in/flags.ts';
import type { Player } from '../../stand-in/player.ts';
import { stories } from '../../stand-in/story.ts';
import { PlayOrPostpone } from './help.ts';
import { holdBoard } from './stand-in.ts';

/**
 * Marked as completed unless a situation is new. That is why 'hot board explained' looks for
 * `okBtn` after the same tap that otherwise leads to a socket.
 */
const tutorials = ['PACHINKO_HEAT', 'PACHINKO_GOLDEN_PEGS', 'PACHINKO_NET_BOOSTER', 'PACHINKO_NET_BOOSTER_ADDITIONAL'];

/**
 * The flags that `currentMultiOptionMilestone` reads. With all three off, a new session keeps its
 * -1, which means no offer of several boards.
 */
const milestones = ['pachinkoMultiOptionFirstMilestone', 'pachinkoMultiOptionSecondMilestone', 'pachinkoMultiOptionThirdMilestone'];

interface Situation {
  readonly boardId?: number;
  readonly isDeluxe?: boolean;
  /** The last ball has fallen. */
  readonly isOver?: boolean;
  /** Won from the drum, and about to fall. */
  readonly jackpotBalls?: number;
  readonly hasNets?: boolean;
  /**
   * Zero makes a finished board show `extraBall`; with the default of 9 it goes on to
   * `collectBtn`.
   */
  readonly extraBalls?: number;
  readonly isNew?: boolean;
}
/** The board comes by itself, as after a reload. The player is asked before the first ball falls. */
const board =
  ({ boardId = 1, isDeluxe = false, isOver = false, jackpotBalls = 0, hasNets = false, extraBalls = 9, isNew = false }: Situation = {}) =>
  (player: Player) => {
    if (!isNew) tutorialsOf(player).all.push(...tutorials.map((tutorialType) => ({ tutorialType, position: 1, isCompleted: true })));
    const game = holdBoard(player, { boardId, isDeluxe, balls: undefined, maxWin: undefined, jackpotBalls: undefined, hasNets: false });
    // Replaces the nets and jackpot balls that `holdBoard` was given just above, so this has to
    // come after it.
    Object.assign(game, { jackpotBalls, hasNets, extraBalls });
    // Jackpot balls need the same end state as a finished board: every ordinary ball is down
    // before they fall.
    if (!isOver && jackpotBalls === 0) return;
    game.coins = 385_000;
    game.balls = game.balls.map((ball) => ({ ...ball, dropped: true, bucketIndex: 3 }));
  };

/** As a player of a low level gets it. */
function singleOffer(player: Player): void {
  switchFor(player, Object.fromEntries(milestones.map((flag) => [flag, false])));
  board({ boardId: 2, isOver: true })(player);
}

const offered = (host: Host) => host.show(PlayOrPostpone, { boardId: '2', jackpotBalls: 6, jackpotBallsExtra: 5, hasUpgrade: true });

/**
 * These settings hold for each story unless it has its own, as 'a new board' does with
 * `mustBePlayed`.
 */
export default stories(
  { mustBePlayed: true, isAlone: true },
  {
    'a new board': { given: () => {}, opens: offered, sees: 'jackpotBallsTxt', closes: ['postponeBtn'], mustBePlayed: false },
    board: { given: board(), taps: ['playBtn'], sees: '//socket_2[@touchable]' },
    'a ball falls': { given: board(), taps: ['playBtn', 'socket_2'], sees: 'balls' },
    'jackpot balls': { given: board({ boardId: 2, jackpotBalls: 30, hasNets: true }), sees: 'collectBtn' },
    'hot board': { given: board({ boardId: 2 }), taps: ['playBtn'], sees: '//socket_2[@touchable]' },
    'hot board explained': { given: board({ boardId: 2, isNew: true }), taps: ['playBtn'], sees: 'okBtn' },
    'deluxe board': { given: board({ isDeluxe: true }), taps: ['playBtn'], sees: '//socket_2[@touchable]' },
    'deluxe hot board': { given: board({ boardId: 2, isDeluxe: true, hasNets: true }), taps: ['playBtn'], sees: '//socket_2[@touchable]' },
    'one more ball': { given: board({ isOver: true, extraBalls: 0 }), sees: 'extraBall' },
    result: { given: board({ isOver: true }), sees: 'collectBtn' },
    'deluxe board for sale': { given: board({ isOver: true }), taps: ['collectBtn'], sees: 'maxWinTxt' },
    'deluxe boards to choose': { given: board({ boardId: 2, isOver: true }), taps: ['collectBtn'], sees: 'mainSkuTxt' },
    'deluxe hot board for sale': { given: singleOffer, taps: ['collectBtn'], sees: 'rightSKUsPinmarkersPlace' },
    'deluxe board bought': { given: singleOffer, taps: ['collectBtn', 'btnPriceSb'], sees: '//socket_2[@touchable]' },
    'shield bought': { given: board({ boardId: 2 }), taps: ['playBtn', 'boosterBtn'], sees: 'active' },
    'extra ball bought': { given: board({ isOver: true, extraBalls: 0 }), taps: ['buyBtn'], sees: '//socket_2[@touchable]' },
    explained: { given: board(), taps: ['playBtn', 'infoBtn'], sees: 'ruleTxt' },
    'are you sure': { given: board({ boardId: 2, isOver: true }), taps: ['collectBtn', 'btnClose'], sees: 'leaveBtn' },
  },
);
