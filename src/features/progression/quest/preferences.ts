import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';

/** How the player likes the quest while it runs. It is not saved. */
interface QuestPreferences {
  /** The line with the mission stays unfolded in machines. */
  readonly keepExpanded: boolean;
  /** They have gone to a machine from the quest, so that coming back leads to it. */
  readonly arenaTransition: boolean;
}
const DEFAULT_PREFERENCES: QuestPreferences = { keepExpanded: true, arenaTransition: false };

export const questPreferences = perSession(() => new Observable(DEFAULT_PREFERENCES));

export function prefer(host: Host, change: Partial<QuestPreferences>): void {
  const preferences = host.get(questPreferences);
  preferences.value = { ...preferences.value, ...change };
}
export const clearPreferences = (host: Host): void => prefer(host, DEFAULT_PREFERENCES);
