/*
 * Turns the server's answer into the state that the views read, and lists the steps in which a
 * change is shown. Each card's two sent flags become one named state.
 */
import type { RestoredMilestone, SocialStreakCardDto, SocialStreakDto } from './server.ts';

/** What the player can do on a friend's card today. */
type SocialStreakCardState = 'Send' | 'SendBack' | 'Poke' | 'Streak';

export interface SocialStreakCard extends Omit<SocialStreakCardDto, 'status'> {
  readonly id: string;
  readonly state: SocialStreakCardState;
}
/**
 * If only the partner has sent, the player can send back; if only the player has, they can poke.
 */
export const cardStateOf = ({ playerSent, partnerSent }: SocialStreakCardDto['status']): SocialStreakCardState =>
  playerSent ? (partnerSent ? 'Streak' : 'Poke') : partnerSent ? 'SendBack' : 'Send';

export interface SocialStreakState extends Omit<SocialStreakDto, 'cards'> {
  readonly cards: readonly SocialStreakCard[];
}
export const buildState = ({ cards, ...state }: SocialStreakDto): SocialStreakState => ({
  ...state,
  cards: cards.map(({ status, ...card }) => ({ ...card, id: card.streakId, state: cardStateOf(status) })),
});

type SocialStreakArenaStep = 'STREAK_UPDATE' | 'LAYOUT_UPDATE' | 'CHARACTER_UPDATE' | 'RESET_PROGRESS' | 'PROGRESS_UPDATE' | 'SHOW_REWARD';
/** One step of what the player sees when something has changed, with the milestone that it is about. */
type ArenaStep = readonly [step: SocialStreakArenaStep, milestone?: RestoredMilestone];

/**
 * The order is what the player sees. Each restored milestone fills the bar and then shows its
 * reward, and the last step moves on to the present progress. Two milestones make 4 + 2 * 2 + 1 =
 * 9 steps.
 */
export const updateSteps = ({ restoring }: Pick<SocialStreakState, 'restoring'>): ArenaStep[] => [
  ['STREAK_UPDATE'],
  ['LAYOUT_UPDATE'],
  ['CHARACTER_UPDATE'],
  ['RESET_PROGRESS'],
  ...(restoring?.milestones ?? []).flatMap((one): ArenaStep[] => [
    ['PROGRESS_UPDATE', one],
    ['SHOW_REWARD', one],
  ]),
  ['PROGRESS_UPDATE'],
];
