/** What the server tells of a season with friends, and what follows from it. */

import { clamp, sum } from '../../../runtime/numbers.ts';
import { flag, int, list, maybe, must, num, type Of, or, reader, text } from '../../../runtime/record.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** How many tokens must be spent before the rewards are the player's. */
const Eligibility = { spentTokens: int, targetTokens: int };
type Eligibility = Of<typeof Eligibility>;

/** Every match that isn't `active` has ended, whatever the server calls that. Of those, a `collected` one has paid its rewards. */
const status = or(text, 'active');
/** Its rewards wait for the player. */
export const isBusted = (status: string): boolean => status !== 'active' && status !== 'collected';

const Friend = { userName: text, avatarUrl: text };
const CardDto = reader({ status, user: { id: must(text), ...Friend, milestoneIndex: int }, friend: Friend });
/** A friend with whom the player has a safe. Their name stands beside their id, or in a record of its own. */
const UserCard = (raw: unknown, at?: string) => {
  const { status, user, friend } = CardDto(raw, at);
  return { status, user: { ...user, userName: user.userName || friend.userName, avatarUrl: user.avatarUrl || friend.avatarUrl } };
};
export type UserCard = Of<typeof UserCard>;

export const ArenaInfo = {
  tokensAmount: int,
  invitationsAmount: int,
  rewardEligibility: Eligibility,
  userCards: list(UserCard),
  /** In the final vault, which opens with the last safe. */
  vaultRewards: list(Sku),
  /** So many safes open it; 0 if the server doesn't tell. */
  safesForVault: int,
};
export type ArenaInfo = Of<typeof ArenaInfo>;
export const noArena = reader(ArenaInfo)({});

const Milestone = {
  type: text,
  currentPoints: int,
  milestoneIndex: int,
  milestoneAchieved: flag,
  milestoneInfos: list({ targetPoints: int }),
  rewards: list(Sku),
};
export const Match = {
  /** That of the friend's card. */
  gameId: must(text),
  status,
  progress: num,
  /** Of servers that don't name them on the card. */
  friend: maybe(Friend),
  playersPoints: list({ current: flag, points: int }),
  milestones: list(Milestone),
};

export class PlayTogetherMilestone {
  static readonly empty = new PlayTogetherMilestone(reader(Milestone)({}));
  constructor(private readonly told: Of<typeof Milestone>) {}

  get type(): string {
    return this.told.type;
  }
  get currentPoints(): number {
    return this.told.currentPoints;
  }
  get milestoneIndex(): number {
    return this.told.milestoneIndex;
  }
  get milestoneAchieved(): boolean {
    return this.told.milestoneAchieved;
  }
  get milestoneInfos(): readonly { readonly targetPoints: number }[] {
    return this.told.milestoneInfos;
  }
  get rewards(): readonly Sku[] {
    return this.told.rewards;
  }
  /** How many of its steps the two have behind them. */
  get reached(): number {
    return this.milestoneInfos.filter(({ targetPoints }) => this.currentPoints >= targetPoints).length;
  }
  get targetPoints(): number {
    return this.milestoneInfos.at(-1)?.targetPoints ?? 0;
  }
}

/** A safe, and the two who bust it. */
export class PlayTogetherMatch {
  readonly milestones: readonly PlayTogetherMilestone[];
  constructor(private readonly told: Of<typeof Match>) {
    this.milestones = told.milestones.map((milestone) => new PlayTogetherMilestone(milestone));
  }

  get gameId(): string {
    return this.told.gameId;
  }
  get status(): string {
    return this.told.status === 'active' && this.progressMilestoneAchieved ? 'busted' : this.told.status;
  }
  /** From 0 to 1. */
  get progress(): number {
    return this.told.progress;
  }
  get friend(): Of<typeof Friend> | undefined {
    return this.told.friend;
  }
  get friendPoints(): number {
    return this.told.playersPoints.find(({ current }) => current)?.points ?? 0;
  }
  get totalPoints(): number {
    return sum(this.told.playersPoints.map(({ points }) => points));
  }
  get ownPoints(): number {
    return this.totalPoints - this.friendPoints;
  }
  get progressMilestone(): PlayTogetherMilestone {
    return this.milestones.find(({ type }) => type === 'progress') ?? PlayTogetherMilestone.empty;
  }
  get progressMilestoneAchieved(): boolean {
    return this.progressMilestone.milestoneAchieved;
  }
}

export const MiniGameInfo = {
  tokensAmount: int,
  rewardEligibility: Eligibility,
  dice: { sides: int },
  /** Without it the player sees the match as it was last heard of. */
  match: maybe(Match),
  /** In the safe. */
  rewards: list(Sku),
};
export type MiniGameInfo = Of<typeof MiniGameInfo>;
/** Where the server doesn't list what is in the safe, the match tells what its end brings. */
export const rewardsInSafe = ({ rewards, match }: MiniGameInfo): readonly Sku[] =>
  rewards.length > 0 || !match ? rewards : new PlayTogetherMatch(match).progressMilestone.rewards;

export const MiniGamePlay = {
  match: must(Match),
  tokensAmount: int,
  organicTokensAmount: int,
  rewardEligibility: Eligibility,
  /** How they lie; from a server that tells only the points it follows from these. */
  dice: list(int),
};

/** Two dice that bring so many points. */
const diceFor = (points: number, sides: number): number[] => {
  const first = clamp(Math.ceil(points / 2), 1, sides);
  return [first, clamp(points - first, 1, sides)];
};

/** One roll. `before`: the player's points until then, if they are known. A die shows one of its sides, whatever the server says. */
export function playOf({ match: told, dice, ...play }: Of<typeof MiniGamePlay>, sides: number, bet: number, before?: number) {
  const match = new PlayTogetherMatch(told);
  const points = before === undefined ? undefined : match.ownPoints - before;
  const shown = dice.length > 0 || points === undefined ? dice : diceFor(Math.round(points / bet), sides || 6);
  return { ...play, match, points: points ?? sum(dice) * bet, dice: shown.map((side) => clamp(side, 1, sides || 6)) };
}

export const MatchRewards = { rewards: list(Sku), arenaRewards: list(Sku) };

export const WidgetInfo = { organicTokens: { amount: int, maxTokensLimit: int, autoOpenLimit: int } };

/** What must be spent for the rewards: of the whole season, and of each match. */
interface RewardEligibility {
  readonly arena: Eligibility;
  readonly miniGames: Readonly<Record<string, Eligibility>>;
}
export const eligibilityOf = (arena: Eligibility): RewardEligibility => ({ arena, miniGames: {} });
export const setMiniGameEligibility = (now: RewardEligibility, matchId: string, eligibility: Eligibility): RewardEligibility => ({
  ...now,
  miniGames: { ...now.miniGames, [matchId]: eligibility },
});
/** The tokens of a roll count for the season, too. */
export const reduceArenaTokensLeft = (now: RewardEligibility, betMultiplier: number): RewardEligibility => ({
  ...now,
  arena: { ...now.arena, spentTokens: now.arena.spentTokens + betMultiplier },
});
/** Tokens until the rewards are the player's. */
export const tokensLeft = ({ spentTokens, targetTokens }: Eligibility): number => Math.max(0, targetTokens - spentTokens);

/** As the friend's panel shows it. */
export const shortName = (name: string): string => (name.length > 12 ? `${name.slice(0, 10)}...` : name);
