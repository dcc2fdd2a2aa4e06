import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable } from '../../../runtime/observable.ts';
import { list, type Of, text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { Signal } from '../../../runtime/signal.ts';
import {
  type ArenaInfo,
  eligibilityOf,
  type MiniGameInfo,
  noArena,
  PlayTogetherMatch,
  playOf,
  reduceArenaTokensLeft,
  setMiniGameEligibility,
  type WidgetInfo,
} from './model.ts';
import type { Vault } from './rewards.ts';
import { PlayTogetherServer } from './server.ts';

export const log = logger('PlayTogether', Category.FEATURE);

interface Invitations {
  readonly invitationsAmount: number;
  readonly hasInvitations: boolean;
}
export const invitationsOf = (amount: number): Invitations => ({ invitationsAmount: Math.max(0, amount), hasInvitations: amount > 0 });

/** Tokens from spins. Bought ones lie beside them. */
class PlayTogetherOrganicTokens {
  organicTokensAmount = 0;
  organicTokensMaxLimit = 0;
  organicTokensAutoOpenLimit = 0;
  /** True for a token that a spin has just brought. */
  readonly tokenUpdated = new Signal<boolean>();

  setWidgetInfo({ organicTokens }: Of<typeof WidgetInfo>): void {
    this.organicTokensAmount = organicTokens.amount;
    this.organicTokensMaxLimit = organicTokens.maxTokensLimit;
    this.organicTokensAutoOpenLimit = organicTokens.autoOpenLimit;
  }
  updateTokensAmount(amount: number, isEarned = false): void {
    this.organicTokensAmount = amount;
    this.tokenUpdated.emit(isEarned);
  }
}

const Seasons = saved({ PlayTogetherFeatureConfigId: text });

export class PlayTogetherSeason {
  configId = '';
  /** Somebody has invited the player, who comes to answer. */
  showMatchingOnStart = false;

  /** True once for each season. */
  isNewSeason(host: Host): boolean {
    const seen = host.get(Seasons);
    const isNew = seen.PlayTogetherFeatureConfigId !== this.configId;
    seen.PlayTogetherFeatureConfigId = this.configId;
    return isNew;
  }
}

/** What widget, arena and mini game know together, for as long as the feature runs. */
class Stores {
  readonly arena = new Observable<ArenaInfo>(noArena);
  readonly tokens = new Observable(0);
  readonly invitations = new Observable(invitationsOf(0));
  readonly rewardEligibility = new Observable(eligibilityOf(noArena.rewardEligibility));
  readonly miniGame = new Observable<MiniGameInfo | undefined>(undefined);
  /** Nothing until a server that tells no more has answered the first roll. */
  readonly currentMatch = new Observable<PlayTogetherMatch | undefined>(undefined);
  readonly matchUpdates = new Observable<PlayTogetherMatch | undefined>(undefined);
  readonly betMultiplier = new Observable(1);
  readonly isOfferAvailable = new Observable(false);
  readonly organicTokens = new PlayTogetherOrganicTokens();
  readonly season = new PlayTogetherSeason();
  /** Won, and not opened before the player's eyes yet. */
  vault: Vault | undefined;
  /** Matches whose rewards the server refuses, as on the player's second device. Only a tap asks for them again. */
  readonly refused = new Set<string>();
}
const running = perSession(() => ({ stores: new Stores() }));
export const storesOf = (host: Host): Stores => host.get(running).stores;
/** Each time that the feature starts, it knows nothing yet. */
export const beginAnew = (host: Host): void => void (host.get(running).stores = new Stores());

const Emptied = saved({ PlayTogetherEmptiedSafes: { configId: text, matchIds: list(text) } });
const emptiedIn = (host: Host): readonly string[] => {
  const { configId, matchIds } = host.get(Emptied).PlayTogetherEmptiedSafes;
  return configId === storesOf(host).season.configId ? matchIds : [];
};
/** Whether the player has taken the rewards of a match in this season. Not every server has a status for that. */
export const isEmptied = (host: Host, matchId: string): boolean => emptiedIn(host).includes(matchId);
export function rememberEmptied(host: Host, matchId: string): void {
  const { configId } = storesOf(host).season;
  host.get(Emptied).PlayTogetherEmptiedSafes = { configId, matchIds: [...emptiedIn(host).filter((id) => id !== matchId), matchId] };
}
/** The same two friends may have another safe, under the same id. */
function forgetEmptied(host: Host, { userCards }: ArenaInfo): void {
  const closed = new Set(userCards.flatMap(({ status, user }) => (status === 'active' ? user.id : [])));
  const [before, now] = [emptiedIn(host), emptiedIn(host).filter((id) => !closed.has(id))];
  if (now.length === before.length) return;
  host.get(Emptied).PlayTogetherEmptiedSafes = { configId: storesOf(host).season.configId, matchIds: [...now] };
}

/** Tells all who follow the match, and writes it on its card for screens that open later. */
export function updateMatch(host: Host, match: PlayTogetherMatch): void {
  const { arena, matchUpdates } = storesOf(host);
  matchUpdates.value = match;
  const {
    status,
    gameId,
    progressMilestone: { milestoneIndex },
  } = match;
  const userCards = arena.value.userCards.map((card) =>
    card.user.id === gameId
      ? { ...card, status, user: { ...card.user, milestoneIndex: Math.max(milestoneIndex, card.user.milestoneIndex) } }
      : card,
  );
  arena.value = { ...arena.value, userCards };
}

export async function loadArena(host: Host): Promise<void> {
  const info = await host.ask(PlayTogetherServer.getArenaInfo);
  const { arena, tokens, invitations, rewardEligibility } = storesOf(host);
  forgetEmptied(host, info);
  tokens.value = info.tokensAmount;
  invitations.value = invitationsOf(info.invitationsAmount);
  rewardEligibility.value = eligibilityOf(info.rewardEligibility);
  arena.value = info;
}

export async function loadMiniGame(host: Host, matchId: string): Promise<MiniGameInfo> {
  const info = await host.ask(PlayTogetherServer.getMiniGameInfo, { matchId });
  const { miniGame, currentMatch, matchUpdates, tokens, rewardEligibility } = storesOf(host);
  miniGame.value = info;
  const told = info.match && new PlayTogetherMatch(info.match);
  currentMatch.value = told ?? [matchUpdates.value, currentMatch.value].find((known) => known?.gameId === matchId);
  if (told) updateMatch(host, told);
  tokens.value = info.tokensAmount;
  rewardEligibility.value = setMiniGameEligibility(rewardEligibility.value, matchId, info.rewardEligibility);
  return info;
}

/**
 * The match is told to everybody else once the dice lie still. `hasReached`: with this roll the safe is at its next milestone. Only
 * then its rewards are won; a server may list them all the time.
 */
export async function roll(host: Host, matchId: string): Promise<ReturnType<typeof playOf> & { readonly hasReached: boolean }> {
  const { arena, betMultiplier, miniGame, currentMatch, tokens, organicTokens, rewardEligibility } = storesOf(host);
  const multiplier = betMultiplier.value;
  const reachedOnCard = arena.value.userCards.find(({ user }) => user.id === matchId)?.user.milestoneIndex;
  const reachedBefore = currentMatch.value?.progressMilestone.reached ?? reachedOnCard ?? 0;
  const before = currentMatch.value?.ownPoints ?? (reachedOnCard === 0 ? 0 : undefined);
  const answer = await host.ask(PlayTogetherServer.getMiniGamePlay, { matchId, betMultiplier: multiplier });
  const play = playOf(answer, miniGame.value?.dice.sides ?? 0, multiplier, before);
  currentMatch.value = play.match;
  tokens.value = play.tokensAmount;
  organicTokens.updateTokensAmount(play.organicTokensAmount);
  rewardEligibility.value = reduceArenaTokensLeft(
    setMiniGameEligibility(rewardEligibility.value, matchId, play.rewardEligibility),
    multiplier,
  );
  return { ...play, hasReached: play.match.progressMilestone.reached > reachedBefore };
}
