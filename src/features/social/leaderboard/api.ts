import { event, topic } from '../../../runtime/bus.ts';

export const Leaderboard = topic('GB.Leaderboard', {
  /** Opens or closes the strip of leaders above the lobby's lower bar. */
  togglePanel: event('ToggleScoreboardPanel'),
});
