import { endsIn, int, lenient, list, maybe, must, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const Racer = { id: int, name: text, avatar: text };
export type Racer = Readonly<Of<typeof Racer>>;

const Mission = {
  index: int,
  rewards: list(Sku),
  /** One of the types of challenges, and how much of it. Not every server tells them. */
  type: text,
  target: num,
  /** The operators' own words for it. */
  description: text,
  progress: num,
  /** So many may jump on from here; whoever is slower falls. */
  places: int,
};
export type LavaMission = Readonly<Of<typeof Mission>>;

const LavaStatus = must(oneOf('OPEN', 'RACING', 'FALLEN', 'FINISHED'));

const Race = {
  /** Where it is not told, the missions tell it. */
  status: lenient(LavaStatus),
  /** Of this race; who has fallen may begin another one. */
  raceId: text,
  endsAt: or(endsIn, Infinity),
  config: { playlistMachineIds: list(int), assetId: text, finalReward: { sharableCoins: num } },
  missions: list(Mission),
  /** The one that the player is on, for as long as they race. */
  currentMission: maybe({ index: int }),
  /** When the last place on the next stone will be taken. */
  stoneHoldsUntil: or(endsIn, Infinity),
  /** As the others see them. */
  player: Racer,
  /** Who else stands on the player's stone, and how many there are in all. */
  racers: list(Racer),
  racersCount: int,
  /** Who was too slow for it. */
  fallen: list(Racer),
  /** From the missions so far. It is paid at the end of the race, however that comes. */
  collected: list(Sku),
};
export type LavaRace = Readonly<Of<typeof Race>>;

/** The race as the client knows it. */
export interface LavaState extends Omit<LavaRace, 'status' | 'currentMission'> {
  /** Open: the player may join. Fallen or finished: what they have won waits for them. */
  readonly status: Of<typeof LavaStatus>;
  /** Of the mission that the player is on, or -1. */
  readonly currentIndex: number;
}

const Answer = { state: maybe(Race) };
const Paid = { ...Answer, rewards: list(Sku) };

export const LavaServer = server('stage_data:lava_quest_service_path', {
  getState: get('lava-quest/state', {}, Answer),
  joinChallenge: post('lava-quest/join', {}, Answer, { isRepeatable: true }),
  // Each pays a race once; the same one again has nothing left to pay.
  giveupChallenge: post('lava-quest/give-up', { raceId: must(text) }, Paid, { isRepeatable: true }),
  finishChallenge: post('lava-quest/finish', { raceId: must(text) }, Paid, { isRepeatable: true }),
});

/** Spins have brought the player further. */
export const LavaProgressed = message('lavaQuest.progress', Race, 'UNHEARD');
