/** Two friends and one safe: each roll of the dice brings it nearer to its end. */

import { Game } from '../../../engine/game/game.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { arenaParts, showTimer } from '../../../framework/views/kit-views.ts';
import { personParts, showPerson } from '../../../framework/views/people.ts';
import {
  build,
  button,
  counted,
  fetchAssets,
  holder,
  label,
  type Part,
  progress,
  sceneView,
  sprite,
  states,
  type View,
  type ViewOf,
} from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { par, play, tween, wait } from '../../../runtime/steps.ts';
import { latest } from '../../../runtime/turns.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';
import { showRewards, type Sku } from '../../../store/rewards/api.ts';
import { PlayTogetherEvents } from './events.ts';
import { purpleFrame } from './look.ts';
import { PlayTogetherMatch, type PlayTogetherMilestone, shortName } from './model.ts';
import { PLAY_TOGETHER_OFFER_INSIDE_GAME_BOARD } from './offers.ts';
import { showMilestoneReward, showSafeBusted } from './popups.ts';
import { takeMatchRewards } from './rewards.ts';
import { showSafe } from './safe.ts';
import { loadMiniGame, log, roll, storesOf } from './state.ts';

/** Tokens for a roll, which multiply its points. */
export const betMultipliers = [1, 2, 5, 10] as const;
const milestoneCount = 3;

const SafeReward = sceneView('PlayTogether/MiniGame/Arena/sceneSkuReward.object', { icon: holder('skuHolder'), caption: label('skuTxt') });
const WinReward = sceneView('PlayTogether/Popups/DiceWin/sceneSkuReward.object', { icon: holder('skuHolder'), caption: label('skuTxt') });

const milestoneParts = Object.fromEntries(
  range(milestoneCount).map((i) => [`milestone${i}`, states(`milestone${i}`, 'ahead', 'completed')]),
) as Record<`milestone${0 | 1 | 2}`, Part<SceneNode & { state: string }>>;
const parts = {
  ...arenaParts,
  ...personParts('friendAvatar', 'friendNameTxt'),
  ...milestoneParts,
  tokens: label('tokensTxt'),
  offer: counted(button('offerBtn')),
  friendPoints: label('friendPointsTxt'),
  ownPoints: label('ownPointsTxt'),
  briefcase: holder('briefcaseHolder'),
  safe: holder('safeHolder'),
  rewards: holder('safeRewards'),
  bar: progress('matchProgress'),
  barText: label('matchProgressTxt'),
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
export function milestoneProgress(host: Host, view: Pick<MiniGameView, 'bar' | 'barText' | keyof typeof milestoneParts>) {
  let shown = 0;
  const write = (value: number, target: number) => {
    shown = value;
    view.bar.value = target > 0 ? Math.min(1, value / target) : 0;
    view.barText.text = `${Math.round(value)}/${target}`;
  };
  return latest(host, async (me, { currentPoints, targetPoints, milestoneInfos }: PlayTogetherMilestone) => {
    const from = shown;
    await me.animate(tween(500, (part) => write(from + (currentPoints - from) * part, targetPoints)));
    milestoneInfos.slice(0, -1).forEach((info, i) => {
      const milestone = (view as Partial<Record<string, { state: string }>>)[`milestone${i}`];
      if (milestone && currentPoints >= info.targetPoints) milestone.state = 'completed';
    });
  });
}

function friendPanel(view: MiniGameView, { userName, avatarUrl }: { readonly userName: string; readonly avatarUrl: string }): void {
  showPerson(view, { name: userName, avatar: avatarUrl, frame: purpleFrame });
  view.name.text = shortName(userName);
}

/** The dice tumble until the answer is there, and lie still on what it says. */
async function showRoll(host: Host, view: ViewOf<typeof Briefcase>, dice: readonly number[]): Promise<void> {
  const { content } = host.get(Game);
  const chance = new Random();
  const face = (side: number) => content.picture(`PlayTogether/die-${side}`);
  const tumble = tween(900, (part) => {
    for (const side of [view.side0, view.side1]) if (chance.chance(0.35)) side.shown = face(chance.nextInRange(1, 7));
    if (part === 1) [view.side0, view.side1].forEach((side, i) => (side.shown = face(dice[i] ?? 1)));
  });
  await host.animate(par(play(view.die0, 'tumbles'), play(view.die1, 'tumbles'), tumble));
}

interface Opening {
  readonly matchId: string;
  readonly userIndex: number;
  readonly endsAt: number;
}

async function briefcase(
  host: Host,
  into: SceneNode,
  { matchId, userIndex }: Opening,
  tell: (match: PlayTogetherMatch) => Promise<unknown>,
): Promise<void> {
  if (!(await fetchAssets(host, 'play_together_briefcase'))) return;
  const view = await build(host, Briefcase, into);
  const { betMultiplier, tokens, matchUpdates } = storesOf(host);
  const affordable = () => betMultipliers.filter((bet) => bet <= Math.max(1, tokens.value));
  betMultiplier.watch(host, (bet) => void (view.betText.text = words(host, 'playTogether_bet', bet)));
  tokens.watch(host, () => {
    if (betMultiplier.value > Math.max(1, tokens.value)) betMultiplier.value = affordable().at(-1)!;
  });
  host.on(view.bet.tapped, () => {
    const bets = affordable();
    betMultiplier.value = bets[(bets.indexOf(betMultiplier.value as 1) + 1) % bets.length]!;
  });
  await host.animate(play(view.lid, 'opens'));

  const winPopup = async (me: Host, points: number, rewards: readonly Sku[]) => {
    view.winText.text = words(me, 'playTogether_points', points);
    for (const child of view.winRewards.children.slice()) child.dispose();
    await showRewards(me, view.winRewards, rewards, { tile: WinReward });
    await me.animate(play(view.win, 'show'), wait(500), play(view.win, 'hide'));
  };
  host.on(view.roll.tapped, async () => {
    if (tokens.value < betMultiplier.value) {
      host.publish(PlayTogetherEvents.showOffer, { trigger: PLAY_TOGETHER_OFFER_INSIDE_GAME_BOARD, showImmediately: true });
      return;
    }
    // What a milestone pays stays out of the balance until the player has seen it.
    const release = host.own(host.get(wallet).hold());
    try {
      const before = storesOf(host).currentMatch.value?.totalPoints ?? 0;
      const now = await busy(host, (me) => roll(me, matchId), { overlay: 'invisible' });
      if (!now) return;
      await showRoll(host, view, now.dice);
      const { status, progressMilestone, totalPoints } = now.match;
      await winPopup(host, totalPoints - before, status === 'active' ? progressMilestone.rewards : []);
      matchUpdates.value = now.match;
      await tell(now.match);
      await showEnd(host, now.match, userIndex, release);
    } finally {
      release();
    }
  });
}

/** What a roll has brought beside its points. With the last milestone the safe is open, and the mini game over. */
async function showEnd(host: Host, match: PlayTogetherMatch, userIndex: number, release: () => unknown): Promise<void> {
  const { rewards } = match.progressMilestone;
  if (match.status === 'active') {
    if (rewards.length > 0) await showMilestoneReward(host, rewards, release);
    return;
  }
  const { gameId: matchId } = match;
  await showSafeBusted(host, userIndex, rewards, async (me) => {
    await takeMatchRewards(me, matchId);
    release();
  });
  host.publish(PlayTogetherEvents.closeMiniGame, matchId);
}

const MiniGame = popup(
  'PlayTogether/MiniGame/Arena/sceneArena@.object',
  parts,
  async (view, opening: Opening, host) => {
    const { matchId, userIndex, endsAt } = opening;
    const { arena, tokens, miniGame, currentMatch, matchUpdates, isOfferAvailable } = storesOf(host);
    const card = arena.value.userCards[userIndex];
    tokens.watch(host, (amount) => void (view.tokens.text = String(amount)));
    isOfferAvailable.watch(host, (isOn) => void (view.offer.visible = isOn));
    host.on(view.offer.tapped, () =>
      host.publish(PlayTogetherEvents.showOffer, { trigger: PLAY_TOGETHER_OFFER_INSIDE_GAME_BOARD, showImmediately: true }),
    );
    showTimer(host, view, endsAt);
    if (card) friendPanel(view, card.user);
    const run = milestoneProgress(host, view);
    const show = async (match: PlayTogetherMatch) => {
      view.friendPoints.text = String(match.friendPoints);
      view.ownPoints.text = String(match.totalPoints - match.friendPoints);
      await run(match.progressMilestone);
    };
    const info = miniGame.value!;
    currentMatch.value = new PlayTogetherMatch(info.match);
    host.start(() => showRewards(host, view.rewards, info.rewards, { tile: SafeReward }));
    host.start(() => show(currentMatch.value!));
    host.start(() => showSafe(host, view.safe, userIndex));
    host.start(() => briefcase(host, view.briefcase, opening, show));
    // The friend may roll at the same time.
    host.on(matchUpdates.changed, (match) => {
      if (match?.gameId !== matchId || match === currentMatch.value) return undefined;
      currentMatch.value = match;
      return show(match);
    });
    for (;;) if ([matchId, ''].includes(await host.next(PlayTogetherEvents.closeMiniGame))) return 'OVER';
  },
  { showing: 'snapshotBack', assets: 'PlayTogether' },
);

/** Answers whether the safe has been busted. */
export async function openMiniGame(host: Host, opening: Opening): Promise<boolean> {
  const info = await busy(host, (me) => loadMiniGame(me, opening.matchId));
  if (!info) return false;
  log.info(`Mini game of the match ${opening.matchId}`);
  await host.show(MiniGame, opening);
  return storesOf(host).currentMatch.value?.status !== 'active';
}
