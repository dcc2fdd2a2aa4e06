import {
  endsIn,
  type Field,
  flag,
  int,
  lenient,
  list,
  maybe,
  moment,
  must,
  num,
  type Of,
  oneOf,
  record,
  text,
} from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { dashPoints } from '../../../store/dash-points/api.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** `EMPTY`: the slot holds no pod. `WAITING_TO_CONFIRM`: all slots are full, and the player must say what becomes of this one. */
export const chestStatuses = ['EMPTY', 'LOCKED', 'READY_TO_ACTIVATE', 'IN_PROGRESS', 'READY_TO_COLLECT', 'WAITING_TO_CONFIRM'] as const;
export type ChestStatus = (typeof chestStatuses)[number];

/** Most servers tell the moment, since a message may have waited, some the time that is left. 0 where nothing ends. */
const end: Field<number> = (raw, at) => (moment(raw, at) > 0 ? endsIn(raw, at) : 0);

const Chest = {
  /** Slots without a pod have none. */
  id: text,
  /** By which its page sells it; without one the pod's own id. */
  optionId: maybe(int),
  /** Chooses its name, its art, and what the operators have drawn for it. */
  type: text,
  assetIndex: int,
  status: oneOf(...chestStatuses),
  /** Gems that open it at once; 0 where it isn't for sale. */
  price: num,
  oldPrice: num,
  /** From 0. */
  slot: int,
  /** Milliseconds that its timer takes; 0 without one. */
  duration: num,
  /** When the running timer ends. */
  time: end,
  rewards: list(Sku),
  points: num,
  /** It has just arrived. */
  isNew: flag,
};
export type ChestRecord = Of<typeof Chest>;

/** One raised bet on which the party can run. */
const Mode = { featureId: must(text), featureName: text };
export type PartyMode = Of<typeof Mode>;

export const PartyInfoRecord = record({
  /** Counts the changes, where the server names it: messages may come late or in another order. */
  version: maybe(num),
  /** When the season ends. */
  expiration: end,
  modes: list(Mode),
  /** The one that any party has; another one is the ultra mode. */
  regularMode: lenient(Mode),
  anteBetKey: text,
  anteBetEnabled: flag,
  featureBet: lenient(num),
  chests: list(Chest),
  podAssetId: text,
  skuAssetId: text,
});
export type PartyInfoRecord = Of<typeof PartyInfoRecord>;
type Modes = Pick<PartyInfoRecord, 'modes' | 'regularMode'>;

export const regularKeyOf = ({ modes, regularMode = modes[0] }: Modes): string => regularMode?.featureId ?? '';
export const isUltraMode = (info: Modes, key: string): boolean =>
  key !== regularKeyOf(info) && info.modes.some(({ featureId }) => featureId === key);

/** What the pods are called and look like at one of a machine's bets. */
const BetRange = { chestType: text, assetIndex: int, betAmount: num };
export type BetRangeRecord = Of<typeof BetRange>;

/** The party after it; none while there is none. */
const Info = maybe(PartyInfoRecord);
const chest = { chestId: must(text) };
// What has been done already changes nothing, so a lost answer may be asked for again.
const once = { hasGuid: true } as const;

export const PartyServer = server('stage_data:mega_pods_service_path', {
  info: get('mega-pods/info', {}, Info),
  updateMode: post('mega-pods/mode', { featureId: must(text) }, Info, once),
  updateStatus: post('mega-pods/status', { enabled: flag }, Info, once),
  activateChest: post('mega-pods/activate', chest, Info, once),
  collectChest: post('mega-pods/collect', chest, { info: Info, rewards: list(Sku) }, once),
  deleteChest: post('mega-pods/delete', chest, Info, once),
  skipChest: post('mega-pods/skip', chest, Info, once),
  /** None where the machine doesn't take part. */
  betRanges: get('mega-pods/bet-ranges', { machineId: must(int) }, { ranges: list(BetRange) }),
});

export const PartyInfoMessage = message('mega-pods.info', PartyInfoRecord, 'UNHEARD');

/** Under this name the server keeps what the player's pods are worth. */
export const MEGA_PODS_AVERAGE_BET_KEY = 'MEGA_PODS_AVERAGE_BET';

export const partyPass = dashPoints({
  featureName: 'mega-pods',
  updateMessage: 'mega-pods.points',
  stateMessage: 'mega-pods.pass',
  bundlesFeatureName: 'mega-pods',
});
