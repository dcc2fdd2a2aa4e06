/** The season of safes on this server: who has rolled how much, residents among them, and what it has brought. */

import { clock } from '../../../runtime/clock.ts';
import { range, sum } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { spinWorth } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { canStillPlay, isOn, timingOf } from '../../../stand-in/flags.ts';
import { coinsAndGems, grant, type Item } from '../../../stand-in/inventory.ts';
import { keptForSeason, nowOrNextSeason } from '../../../stand-in/next-season.ts';
import { personWith, playerWith, tell } from '../../../stand-in/people.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { earnedSoFar, residentWith, seeded } from '../../../stand-in/residents.ts';
import { type Season, seasonal } from '../../../stand-in/time.ts';
import { holdUncollected, settleBonus } from '../../../store/user-bonuses/stand-in.ts';
import { matching, partnersOf } from '../matching/stand-in.ts';
import { playTogetherName } from './api.ts';
import { ArenaInfoUpdated, TokensEarned } from './server.ts';

const tokenLimit = 30;
const [firstTokens, autoOpenAt, spinsForToken] = [20, 30, 3];
const diceSides = 6;
/** Points after which a safe gives way, and at last goes open. */
const milestones = [60, 140, 240, 360];
/** So many of them open the final vault. */
const safesForVault = 3;
/** Who has done less has no part in the final vault, or in a safe. */
const [tokensForVault, tokensForSafe] = [30, 3];
/** What a friend rolls in a season, if they are a resident. */
const [leastPoints, mostPoints] = [80, 260];

interface Match {
  own: number;
  /** What a real friend has rolled. Residents do so by the clock. */
  friend: number;
  /** Tokens of the player. */
  spent: number;
  /** Milestones on the way whose reward is paid. */
  paid: number;
  isCollected: boolean;
  /** Under which the inbox keeps what is in it. */
  bonusId?: string | undefined;
}
/** Whoever opens a safe after the season's end has it paid from the inbox. */
const pay = (player: Player, rewards: readonly Item[], bonusId: string | undefined) =>
  bonusId === undefined ? grant(player, rewards) : settleBonus(player, bonusId);

interface Play {
  readonly season: Season;
  organic: number;
  extra: number;
  spins: number;
  spent: number;
  readonly matches: Record<string, Match>;
  isVaultPaid: boolean;
  vaultBonusId?: string | undefined;
}
export const playOf = seasonal(
  'play together',
  timingOf('PlayTogether'),
  (): Omit<Play, 'season'> => ({
    organic: firstTokens,
    extra: 0,
    spins: 0,
    spent: 0,
    matches: {},
    isVaultPaid: false,
  }),
  leaveInInbox,
  (player, last, next) => void (next.extra = keptForSeason(player, SkuId.PLAY_TOGETHER_TOKENS, next.season, last.extra)),
);
export function giveTokens(player: Player, amount: number): void {
  const play = playOf(player);
  play.extra += nowOrNextSeason(player, SkuId.PLAY_TOGETHER_TOKENS, play.season, amount);
}
/** After a season's end, and once more after each roll that comes late. */
function leaveInInbox(player: Player, last: Play): void {
  const isOpen = ([friend, match]: [string, Match]) => {
    if (match.isCollected || match.bonusId) return true;
    const points = match.own + friendPoints(player, last.season, Number(friend), match);
    const isWhole = points >= milestones.at(-1)!;
    const bonusId = holdUncollected(player, rewardsIn(player, match, points));
    if (isWhole) match.bonusId = bonusId;
    else if (bonusId) notePaid(match, points);
    return isWhole;
  };
  const opened = Object.entries(last.matches).filter(isOpen).length;
  if (!last.isVaultPaid && !last.vaultBonusId && opened >= safesForVault && last.spent >= tokensForVault)
    last.vaultBonusId = holdUncollected(player, vaultRewards(player));
}
const tokensOf = ({ organic, extra }: Play) => organic + extra;

const matchOf = (play: Play, friend: number): Match =>
  (play.matches[friend] ??= { own: 0, friend: 0, spent: 0, paid: 0, isCollected: false });
const friendPoints = (player: Player, season: Season, friend: number, match: Match): number =>
  residentWith(friend)
    ? Math.round(
        earnedSoFar(
          seeded('safes', friend, player.id, season.id).nextInRange(leastPoints, mostPoints),
          season,
          seeded('pace', friend, season.id),
        ),
      )
    : match.friend;

const milestoneRewards = (player: Player, index: number): Item[] => coinsAndGems(player, 10 * (index + 1), 2 + index);
const safeRewards = (player: Player): Item[] => coinsAndGems(player, 80, 15);
/** Those on the way that the two have reached. Each of them is paid with their next roll, but that may never come. */
const unpaidMilestones = (player: Player, { paid }: Match, points: number): Item[] =>
  milestones.slice(paid, -1).flatMap((goal, i) => (points >= goal ? milestoneRewards(player, paid + i) : []));
const notePaid = (match: Match, points: number): void =>
  void (match.paid = Math.max(match.paid, milestones.slice(0, -1).filter((goal) => points >= goal).length));
/** What a safe still has for the player after so many points, by default when it is open; the key card comes anyway. */
const rewardsIn = (player: Player, match: Match, points = Infinity): Item[] =>
  match.spent >= tokensForSafe
    ? [...unpaidMilestones(player, match, points), ...(points >= milestones.at(-1)! ? safeRewards(player) : [])]
    : [];
const vaultRewards = (player: Player): Item[] => coinsAndGems(player, 300, 60);

function wireOf(player: Player, friend: number, rewards: readonly Item[] = []) {
  const play = playOf(player);
  const match = matchOf(play, friend);
  const points = friendPoints(player, play.season, friend, match);
  const target = milestones.at(-1)!;
  const currentPoints = Math.min(target, match.own + points);
  const isWhole = currentPoints >= target;
  const status = match.isCollected ? 'collected' : isWhole ? 'busted' : 'active';
  const progress = {
    type: 'progress',
    currentPoints,
    milestoneIndex: milestones.filter((goal) => currentPoints >= goal).length,
    milestoneAchieved: isWhole,
    milestoneInfos: milestones.map((targetPoints) => ({ targetPoints })),
    rewards: isWhole ? rewardsIn(player, match) : rewards,
  };
  const playersPoints = [
    { current: false, points: match.own },
    { current: true, points },
  ];
  return { gameId: String(friend), status, progress: currentPoints / target, playersPoints, milestones: [progress] } as const;
}

const friendsOf = (player: Player) => partnersOf(player, playTogetherName);
const forVault = ({ spent }: Play) => ({ spentTokens: spent, targetTokens: tokensForVault });
const forSafe = ({ spent }: Match) => ({ spentTokens: spent, targetTokens: tokensForSafe });

export function arenaFor(player: Player) {
  const play = playOf(player);
  return {
    tokensAmount: tokensOf(play),
    invitationsAmount: matching().invitations.filter(({ feature, to }) => feature === playTogetherName && to === player.id).length,
    rewardEligibility: forVault(play),
    userCards: friendsOf(player).map((friend) => {
      const {
        status,
        milestones: [{ milestoneIndex }],
      } = wireOf(player, friend);
      const { name = '', avatar = '' } = personWith(friend) ?? {};
      return { status, user: { id: String(friend), userName: name, avatarUrl: avatar, milestoneIndex } };
    }),
    vaultRewards: play.isVaultPaid ? [] : vaultRewards(player),
    safesForVault,
  };
}
export const widgetFor = (player: Player) => ({
  organicTokens: { amount: playOf(player).organic, maxTokensLimit: tokenLimit, autoOpenLimit: autoOpenAt },
});

function partner(player: Player, matchId: string): number {
  const friend = friendsOf(player).find((id) => String(id) === matchId);
  return friend ?? refuse(404, 'There is no such match.');
}
export function miniGameFor(player: Player, matchId: string) {
  const play = playOf(player);
  const friend = partner(player, matchId);
  return {
    tokensAmount: tokensOf(play),
    rewardEligibility: forSafe(matchOf(play, friend)),
    dice: { sides: diceSides },
    match: wireOf(player, friend),
    rewards: safeRewards(player),
  };
}

const chance = new Random();
export function rollFor(player: Player, matchId: string, betMultiplier: number) {
  const friend = partner(player, matchId);
  const play = playOf(player);
  const match = matchOf(play, friend);
  if (!canStillPlay(player, 'PlayTogether', play.season)) refuse(410, 'The season is over.');
  if (betMultiplier < 1 || betMultiplier > tokensOf(play)) refuse(409, 'There are not enough tokens.');
  if (wireOf(player, friend).status !== 'active') refuse(409, 'The safe is open already.');
  const fromOrganic = Math.min(play.organic, betMultiplier);
  play.organic -= fromOrganic;
  play.extra -= betMultiplier - fromOrganic; // these outlast the season
  play.spent += betMultiplier;
  match.spent += betMultiplier;
  const dice = range(2).map(() => chance.nextInRange(1, diceSides + 1));
  const points = sum(dice) * betMultiplier;
  match.own += points;

  const { currentPoints } = wireOf(player, friend).milestones[0];
  const rewards = unpaidMilestones(player, match, currentPoints);
  notePaid(match, currentPoints);
  grant(player, rewards);

  const other = playerWith(friend);
  if (other) {
    matchOf(playOf(other), player.id).friend += points;
    tell(other, ArenaInfoUpdated, { match: wireOf(other, player.id) }, { confirm: false });
  }
  if (clock.now() >= play.season.endsAt) for (const one of other ? [player, other] : [player]) leaveInInbox(one, playOf(one));
  return {
    match: wireOf(player, friend, rewards),
    tokensAmount: tokensOf(play),
    organicTokensAmount: play.organic,
    rewardEligibility: forSafe(match),
    dice,
  };
}

/** Pays what lies in a safe that is open, and with the last one the vault. The second time it only tells. */
export function rewardsOf(player: Player, matchId: string) {
  const friend = partner(player, matchId);
  const play = playOf(player);
  const match = matchOf(play, friend);
  const { status } = wireOf(player, friend);
  if (status === 'active') refuse(409, 'The safe is still closed.');
  const rewards = rewardsIn(player, match);
  if (!match.isCollected) pay(player, rewards, match.bonusId);
  match.isCollected = true;
  const opened = Object.values(play.matches).filter(({ isCollected }) => isCollected).length;
  if (play.isVaultPaid || opened < safesForVault || play.spent < tokensForVault) return { rewards, arenaRewards: [] };
  play.isVaultPaid = true;
  const arenaRewards = vaultRewards(player);
  pay(player, arenaRewards, play.vaultBonusId);
  return { rewards, arenaRewards };
}

hears(Spun, (player, { kind, bet }) => {
  if (kind !== 'spin' || !isOn(player, 'PlayTogether') || playOf.peek(player).organic >= tokenLimit) return;
  const play = playOf(player);
  play.spins += spinWorth(player, bet);
  if (play.spins < spinsForToken) return;
  Object.assign(play, { organic: play.organic + 1, spins: 0 });
  tell(player, TokensEarned, { amount: play.organic }, { confirm: false });
});
