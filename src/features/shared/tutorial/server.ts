import { live } from '../../../runtime/live.ts';
import { flag, int, list, must, type Of, oneOf, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';

/** `position` is that of the last step that is done. */
const Progress = { tutorialType: must(text), position: int, isCompleted: flag };
export type Progress = Of<typeof Progress>;

export const TutorialServer = server('stage_data:tutorial_service_path', {
  /** A tutorial that is not listed has not begun. All rewards wait for the answer. */
  tutorials: get('tutorials', {}, { tutorials: list(Progress), scenario: oneOf('DEFAULT', 'SHORT') }, { timeoutMs: 10_000 }),
  /** Progress never goes back, so it may arrive twice or late. */
  process: post('tutorials/process', Progress, {}, { isRepeatable: true }),
});

export const knownTutorials = live(TutorialServer.tutorials);

/** The coins with which the guide greets a new player. */
export const welcomeBundle = { feature: 'WELCOME_BONUS', id: 'welcome-bonus' } as const;
