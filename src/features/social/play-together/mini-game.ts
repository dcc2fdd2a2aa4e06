/** Two friends and one safe: each roll of the dice brings it nearer to its end. */

import { Game } from '../../../engine/game/game.ts';
import { changePlace } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { busy, tellFailure } from '../../../framework/popups/busy.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { arenaParts, showTimer } from '../../../framework/views/kit-views.ts';
import { personParts, showPerson } from '../../../framework/views/people.ts';
import { rows } from '../../../framework/views/rows.ts';
import {
  build,
  button,
  counted,
  fetchAssets,
  holder,
  label,
  progress,
  sceneView,
  sprite,
  states,
  type View,
  type ViewOf,
} from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { shareOf } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { par, play, tween, wait } from '../../../runtime/steps.ts';
import { inTurn, latest } from '../../../runtime/turns.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { plural, words } from '../../../runtime/words.ts';
import { showRewards, type Sku } from '../../../store/rewards/api.ts';
import { asMove } from '../../arena-games/kit/api.ts';
import { PlayTogetherEvents } from './events.ts';
import { type PlayTogetherMatch, type PlayTogetherMilestone, rewardsInSafe, shortName, tokensLeft } from './model.ts';
import { PLAY_TOGETHER_OFFER_INSIDE_GAME_BOARD } from './offers.ts';
import { showMilestoneReward } from './popups.ts';
import { openSafe } from './rewards.ts';
import { safePackage, showSafe } from './safe.ts';
import { loadArena, loadMiniGame, log, roll, storesOf, updateMatch } from './state.ts';
import { purpleFrame } from './theme.ts';

/** Tokens for a roll, which multiply its points. */
const betMultipliers = [1, 2, 5, 10] as const;

const SafeReward = sceneView('PlayTogether/MiniGame/Arena/sceneSkuReward.object', { icon: holder('skuHolder'), caption: label('skuTxt') });
const WinReward = sceneView('PlayTogether/Popups/DiceWin/sceneSkuReward.object', { icon: holder('skuHolder'), caption: label('skuTxt') });
const MilestoneMark = sceneView('PlayTogether/MiniGame/Arena/sceneMilestone.object', {
  mark: states('milestone', 'ahead', 'completed'),
});

const parts = {
  ...arenaParts,
  ...personParts('friendAvatar', 'friendNameTxt'),
  tokens: label('tokensTxt'),
  offer: counted(button('offerBtn')),
  friendPoints: label('friendPointsTxt'),
  ownPoints: label('ownPointsTxt'),
  briefcase: holder('briefcaseHolder'),
  safe: holder('safeHolder'),
  rewardsBox: holder('safeRewardsBox'),
  rewards: holder('safeRewards'),
  share: label('shareTxt'),
  bar: progress('matchProgress'),
  barText: label('matchProgressTxt'),
  milestones: holder('milestones'),
};
type MiniGameView = View<typeof parts>;

const Briefcase = sceneView('play_together_briefcase/scene.object', {
  lid: states('briefcase', 'closed', 'opens'),
  dice: holder('diceHolders'),
  die0: holder('die0'),
  die1: holder('die1'),
  side0: sprite('side0'),
  side1: sprite('side1'),
  roll: counted(button('rollBtn')),
  bet: counted(button('betBtn')),
  betText: label('betTxt'),
  win: holder('winPopup'),
  winText: label('winTxt'),
  winRewards: holder('winRewards'),
});

/** Runs the bar to the points of a match, and then marks what lies behind them. */
function milestoneProgress(host: Host, view: MiniGameView) {
  let shown = 0;
  const write = (value: number, target: number) => {
    shown = value;
    view.bar.value = shareOf(value, target);
    view.barText.text = target > 0 ? `${Math.round(value)}/${target}` : '';
  };
  const marks = rows(
    host,
    view.milestones,
    MilestoneMark,
    ({ mark }, { share, isDone }: { id: number; share: number; isDone: boolean }) => {
      changePlace(mark, 'all', { at: [share, 0.5] });
      mark.state = isDone ? 'completed' : 'ahead';
    },
  );
  const showMarks = ({ milestoneInfos, targetPoints: target }: PlayTogetherMilestone, points: number) =>
    marks.show(
      // The last milestone is the open safe itself.
      milestoneInfos.slice(0, -1).map(({ targetPoints }, id) => ({ id, share: targetPoints / target, isDone: points >= targetPoints })),
    );
  return latest(host, async (me, milestone: PlayTogetherMilestone) => {
    const [from, { currentPoints, targetPoints }] = [shown, milestone];
    showMarks(milestone, from);
    await me.animate(tween(500, (part) => write(from + (currentPoints - from) * part, targetPoints)));
    showMarks(milestone, currentPoints);
  });
}

function friendPanel(view: MiniGameView, { userName, avatarUrl }: { readonly userName: string; readonly avatarUrl: string }): void {
  showPerson(view, { name: userName, avatar: avatarUrl, frame: purpleFrame });
  view.name.text = shortName(userName);
}

/** The dice tumble, and lie still on what the server says. */
async function showRoll(host: Host, view: ViewOf<typeof Briefcase>, dice: readonly number[]): Promise<void> {
  const { content } = host.get(Game);
  const chance = new Random();
  const face = (side: number) => content.picture(`PlayTogether/die-${Math.min(side, 6)}`);
  const sides = [view.side0, view.side1];
  const tumble = tween(900, (part) => {
    for (const side of sides) if (chance.chance(0.35)) side.shown = face(chance.nextInRange(1, 7));
    if (part === 1) dice.forEach((value, i) => sides[i] && (sides[i].shown = face(value)));
  });
  await host.animate(par(play(view.die0, 'tumbles'), play(view.die1, 'tumbles'), tumble));
}

/** Without tokens there is no roll: the player can buy some, or spin for more. */
async function askForTokens(host: Host): Promise<void> {
  if (storesOf(host).isOfferAvailable.value) return host.publish(PlayTogetherEvents.showOffer, insideTheGame);
  const answer = await host.show(GenericPopup, {
    title: words(host, 'playTogether_noTokens_title'),
    lines: [words(host, 'playTogether_noTokens_line')],
    picture: 'PlayTogether/die-5',
    buttons: [words(host, 'playTogether_spin')],
  });
  if (answer === 'FIRST_BUTTON') host.publish(PlayTogetherEvents.closeFeature);
}
const insideTheGame = { trigger: PLAY_TOGETHER_OFFER_INSIDE_GAME_BOARD, showImmediately: true };

interface Opening {
  readonly matchId: string;
  readonly userIndex: number;
  readonly endsAt: number;
}

const briefcasePackage = 'play_together_briefcase';

async function briefcase(
  host: Host,
  into: SceneNode,
  { matchId, userIndex }: Opening,
  inOrder: (work: (host: Host) => Promise<void>) => Promise<unknown>,
  tell: (match: PlayTogetherMatch) => Promise<unknown>,
): Promise<void> {
  const view = await build(host, Briefcase, into);
  const { betMultiplier, tokens, arena } = storesOf(host);
  const affordable = () => betMultipliers.filter((bet) => bet <= Math.max(1, tokens.value));
  betMultiplier.watch(host, (bet) => void (view.betText.text = words(host, 'playTogether_bet', bet)));
  tokens.watch(host, () => {
    if (betMultiplier.value > Math.max(1, tokens.value)) betMultiplier.value = affordable().at(-1)!;
  });
  host.on(view.bet.tapped, () => {
    const bets = affordable();
    betMultiplier.value = bets[(bets.indexOf(betMultiplier.value as 1) + 1) % bets.length]!;
  });
  const opening = host.animate(play(view.lid, 'opens'));
  opening.catch(() => {});

  const winPopup = async (me: Host, points: number, rewards: readonly Sku[]) => {
    if (points <= 0 && rewards.length === 0) return;
    view.winText.text = words(me, 'playTogether_points', points);
    view.winRewards.disposeChildren();
    await showRewards(me, view.winRewards, rewards, { tile: WinReward });
    await me.animate(play(view.win, 'show'), wait(500), play(view.win, 'hide'));
  };
  /** The friend may have been quicker. Then the arena has what was in the safe. */
  const afterRefusal = async (me: Host, error: unknown): Promise<undefined> => {
    if (me.ended) throw error;
    me.report(error);
    await me.attempt(loadArena(me));
    if (arena.value.userCards[userIndex]?.status === 'active') await tellFailure(me, error);
    else me.publish(PlayTogetherEvents.closeMiniGame, matchId);
  };
  const rollDice = async (me: Host) => {
    // What a milestone pays stays out of the balance until the player has seen it.
    const release = me.own(me.get(wallet).hold());
    try {
      const now = await covered(me, (one) => roll(one, matchId), { overlay: 'invisible' }).catch((error) => afterRefusal(me, error));
      if (!now) return;
      const { match, dice, points, hasReached } = now;
      await opening; // the player may have tapped before the lid was up
      await showRoll(me, view, dice);
      const isActive = match.status === 'active';
      const won = isActive && hasReached ? match.progressMilestone.rewards : [];
      await winPopup(me, points, won);
      updateMatch(me, match);
      await tell(match);
      if (!isActive) {
        const end = showEnd(me, matchId, userIndex); // from now on it holds the balance
        release();
        await end;
      } else if (won.length > 0) await showMilestoneReward(me, won, release);
    } finally {
      release();
    }
  };
  host.on(view.roll.tapped, () => (tokens.value < betMultiplier.value ? askForTokens(host) : inOrder(rollDice)));

  await opening;
  await tutorial(host, 'play-together-dice', 'Remote', [
    { text: words(host, 'playTogether_tutorial_roll'), highlight: ['rollBtn'] },
    { text: words(host, 'playTogether_tutorial_bet'), highlight: ['betBtn'] },
    { text: words(host, 'playTogether_tutorial_friend'), highlight: ['other'] },
  ]);
}

/** The safe is open, and the mini game over. If its rewards can't be had now, they wait in the arena. */
async function showEnd(host: Host, matchId: string, userIndex: number): Promise<void> {
  try {
    await openSafe(host, matchId, userIndex, true);
  } finally {
    if (!host.ended) host.publish(PlayTogetherEvents.closeMiniGame, matchId);
  }
}

const MiniGame = popup(
  'PlayTogether/MiniGame/Arena/sceneArena@.object',
  parts,
  async (view, opening: Opening, host) => {
    const { matchId, userIndex, endsAt } = opening;
    const { arena, tokens, miniGame, currentMatch, matchUpdates, rewardEligibility, isOfferAvailable } = storesOf(host);
    const card = arena.value.userCards[userIndex];
    tokens.watch(host, (amount) => void (view.tokens.text = String(amount)));
    isOfferAvailable.watch(host, (isOn) => void (view.offer.visible = isOn));
    host.on(view.offer.tapped, () => host.publish(PlayTogetherEvents.showOffer, insideTheGame));
    rewardEligibility.watch(host, ({ miniGames: { [matchId]: own } }) => {
      const left = own ? tokensLeft(own) : 0;
      view.share.text = left > 0 ? plural(host, 'playTogether_share_{0}', left) : '';
    });
    showTimer(host, view, endsAt);
    if (card) friendPanel(view, card.user);
    const run = milestoneProgress(host, view);
    const show = async (match: PlayTogetherMatch) => {
      if (match.friend && !card?.user.userName) friendPanel(view, match.friend);
      view.friendPoints.text = String(match.friendPoints);
      view.ownPoints.text = String(match.ownPoints);
      await run(match.progressMilestone);
    };
    const inOrder = inTurn(host, (me, work: (host: Host) => Promise<void>) => asMove(me, () => work(me)));
    const rewards = rewardsInSafe(miniGame.value!);
    view.rewardsBox.visible = rewards.length > 0;
    host.start(() => showRewards(host, view.rewards, rewards, { tile: SafeReward }));
    view.friendPoints.text = view.ownPoints.text = '0';
    if (currentMatch.value) host.start(() => show(currentMatch.value!));
    host.start(() => showSafe(host, view.safe, userIndex));
    host.start(() => briefcase(host, view.briefcase, opening, inOrder, show));
    // The friend may roll at the same time, and theirs may be the last roll.
    host.on(matchUpdates.changed, async (match) => {
      if (match?.gameId !== matchId || match === currentMatch.value) return;
      currentMatch.value = match;
      await show(match);
      if (match.status !== 'active') await inOrder((me) => showEnd(me, matchId, userIndex));
    });
    for (;;) if ([matchId, ''].includes(await host.next(PlayTogetherEvents.closeMiniGame))) return 'OVER';
  },
  { showing: 'snapshotBack', assets: 'PlayTogether' },
);

/** Lasts until the player is back in the arena. */
export async function openMiniGame(host: Host, opening: Opening): Promise<void> {
  const isLoaded = await busy(host, async (me) => {
    await Promise.all([loadMiniGame(me, opening.matchId), ...[briefcasePackage, safePackage].map((tag) => fetchAssets(me, tag))]);
    return true;
  });
  if (!isLoaded) return;
  log.info(`Mini game of the match ${opening.matchId}`);
  await host.show(MiniGame, opening);
}
