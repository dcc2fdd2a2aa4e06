import { flag, int, list, maybe, must, num, type Of, oneOf, text, wholeNumber } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const Chase = {
  steps: wholeNumber,
  hasPass: flag,
  /** Below 0 when it is over. */
  remainingTimeMs: num,
  /** In the order of the way. */
  milestones: list({ stepsRequired: must(wholeNumber) }),
};
export type ChaseRecord = Readonly<Of<typeof Chase>>;

const prizeTypes = ['FREE', 'PASS'] as const;
export type PrizeType = (typeof prizeTypes)[number];

const Configuration = {
  /** Of a season's own texts and pictures. */
  assetKey: text,
  /** Those of the chase, in the same order. */
  milestones: list({ prizes: list({ type: oneOf(...prizeTypes), rewards: list(Sku) }) }),
  /** What brings steps, and how many. */
  triggers: list({ triggerId: must(text), steps: int }),
  showTriggerScreen: flag,
  showPaymentScreen: flag,
};
export type ChaseConfiguration = Readonly<Of<typeof Configuration>>;

export const XHuntServer = server('stage_data:x_hunt_service_path', {
  /** Those that run now: none, or one. */
  chases: get('chases', {}, { chases: list({ chaseId: must(text) }) }),
  chase: get('chases/{chaseId}', { chaseId: must(text) }, { chase: maybe(Chase), configuration: maybe(Configuration) }),
});

/** All steps of the chase, with those that have just come. */
export const StepsReceived = message('xhunt.stepsReceived', { chaseId: text, steps: maybe(wholeNumber), added: int, triggerId: text });

/** What the held bonus of a prize says of itself. */
export const XHuntBonusInfo = { chaseId: must(text), step: must(int), type: must(text) };
/** Bonuses write it in small letters. */
export const prizeTypeOf = (name: string): PrizeType | undefined => prizeTypes.find((type) => type === name.toUpperCase());
