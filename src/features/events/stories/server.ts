import { liveBy } from '../../../runtime/live.ts';
import { byKey, flag, int, list, maybe, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const Choice = {
  id: must(text),
  /** Has its picture and its words. */
  assetId: text,
  locked: flag,
  /** Made for a player who can make none. */
  isDefault: flag,
  conditionType: oneOf('NONE', 'GEMS_PURCHASE', 'FLAMES_PURCHASE', 'MISSION'),
  /** Sells a choice for gems. */
  paymentPageId: int,
  averageBet: num,
  type: text,
  /** In flames. */
  price: num,
};
export type ChoiceRecord = Of<typeof Choice>;

/** What is said stands in the story's asset. */
const Line = { characterId: text, speechSoundUrl: text, emotionSoundUrl: text, backgroundImageUrl: text, animation: text };
export type StoryLine = Of<typeof Line>;

const Character = { customizations: list(text), namePlateImageUrl: text };
export type StoryCharacter = Of<typeof Character>;

const Step = {
  stepId: must(text),
  chapterIndex: int,
  runId: text,
  /** Seconds for a line, and for the question; 0 leaves them to the player. */
  autoSwitchTimeSec: num,
  autoCloseTimeSec: num,
  characters: byKey(Character),
  lines: list(Line),
  question: maybe({ type: text, choices: list(Choice) }),
  bgSoundUrl: text,
  isCanBeSkipped: flag,
};
export type StoryStep = Of<typeof Step>;

const State = {
  /** What waits to be told; none while a mission has to be finished first, or at the story's end. */
  step: maybe(Step),
  /** Leads to the next step. */
  mission: { status: text, progress: num, goal: num, steps: list(num) },
  flamesAmount: num,
  /** The look of its scenes. */
  skin: int,
  chapterIndex: int,
  /** Has its people and all that they say. */
  assetId: text,
};
export type StoryState = Of<typeof State>;

const machine = { machineId: must(int) };
export const StoriesServer = server('stage_data:stories_service_path', {
  /** Nothing where the machine tells no story. */
  state: get('stories/state', machine, { state: maybe(State) }),
  // A step is chosen once, so a lost answer may be asked for again. The reels rest meanwhile.
  choose: post(
    'stories/choose',
    { ...machine, stepId: must(text), choiceId: must(text) },
    { state: maybe(State), rewards: list(Sku) },
    { hasGuid: true, timeoutMs: 10_000 },
  ),
});

/** `groupId` is the machine. */
export const ChoiceUnlocked = message('stories.choice-unlocked', { groupId: text, stepId: text, choiceId: text }, 'UNHEARD');
export const StoryMoved = message('stories.moved', { machineId: must(int) }, 'UNHEARD');

/** The story of a machine, kept for the session. */
export const storyOf = liveBy(StoriesServer.state, ({ machineId }) => ({
  movedBySpins: true,
  movedByPurchases: true,
  follow: (now, session) => session.on(StoryMoved, (moved) => moved.machineId === machineId && now.renew()),
}));
