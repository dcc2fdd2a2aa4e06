/** What the server tells of a season with friends, and what follows from it. */

import { clamp, sum } from '../../../runtime/numbers.ts';
import { flag, int, list, must, num, type Of, oneOf, reader, text } from '../../../runtime/record.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** How many tokens must be spent before the rewards are the player's. */
const Eligibility = { spentTokens: int, targetTokens: int };
export type Eligibility = Of<typeof Eligibility>;

/** `busted`: its rewards wait for the player. `collected`: it stands open. */
export const matchStatuses = ['active', 'busted', 'collected'] as const;
export type MatchStatus = (typeof matchStatuses)[number];
const status = oneOf(...matchStatuses);

/** A friend with whom the player has a safe. */
const UserCard = { status, user: { id: must(text), userName: text, avatarUrl: text, milestoneIndex: int } };
export type UserCard = Of<typeof UserCard>;

export const ArenaInfo = {
  tokensAmount: int,
  invitationsAmount: int,
  rewardEligibility: Eligibility,
  userCards: list(UserCard),
  /** In the final vault, which opens with the last safe. */
  vaultRewards: list(Sku),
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
  get status(): MatchStatus {
    return this.told.status;
  }
  /** From 0 to 1. */
  get progress(): number {
    return this.told.progress;
  }
  get friendPoints(): number {
    return this.told.playersPoints.find(({ current }) => current)?.points ?? 0;
  }
  get totalPoints(): number {
    return sum(this.told.playersPoints.map(({ points }) => points));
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
  match: must(Match),
  /** In the safe. */
  rewards: list(Sku),
};
export type MiniGameInfo = Of<typeof MiniGameInfo>;

export const MiniGamePlay = {
  match: must(Match),
  tokensAmount: int,
  organicTokensAmount: int,
  rewardEligibility: Eligibility,
  dice: list(int),
};
/** One roll. A die shows one of its sides, whatever the server says. */
export const playOf = ({ match, dice, ...play }: Of<typeof MiniGamePlay>, sides: number) => ({
  ...play,
  match: new PlayTogetherMatch(match),
  dice: dice.map((side) => clamp(side, 1, Math.max(1, sides))),
});

export const MatchRewards = { rewards: list(Sku), arenaRewards: list(Sku) };

export const WidgetInfo = { organicTokens: { amount: int, maxTokensLimit: int, autoOpenLimit: int } };

/** What must be spent for the rewards: of the whole season, and of each match. */
export interface RewardEligibility {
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
export const tokensLeft = ({ spentTokens, targetTokens }: Eligibility): number => Math.max(0, targetTokens - spentTokens);

/** As the friend's panel shows it. */
export const shortName = (name: string): string => (name.length > 12 ? `${name.slice(0, 10)}...` : name);
