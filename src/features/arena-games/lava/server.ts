import { endsIn, int, list, maybe, must, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const Racer = { id: must(int), name: text, avatar: text };
export type Racer = Readonly<Of<typeof Racer>>;

const Mission = {
  index: must(int),
  rewards: list(Sku),
  /** One of the types of challenges, and how much of it. */
  type: text,
  target: num,
  progress: num,
  /** So many may jump on from here; whoever is slower falls. */
  places: int,
};
export type LavaMission = Readonly<Of<typeof Mission>>;

const State = {
  /** Open: the player may join. Fallen or finished: what they have won waits for them. */
  status: oneOf('OPEN', 'RACING', 'FALLEN', 'FINISHED'),
  /** Of this race; who has fallen may begin another one. */
  raceId: text,
  endsAt: endsIn,
  config: { playlistMachineIds: list(int), assetId: text, finalReward: { sharableCoins: num } },
  missions: list(Mission),
  /** The one that the player is on. */
  currentIndex: or(int, -1),
  /** When the last place on the next stone will be taken. */
  stoneHoldsUntil: endsIn,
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
export type LavaState = Readonly<Of<typeof State>>;

const Answer = { state: maybe(State) };
const Paid = { ...Answer, rewards: list(Sku) };

export const LavaServer = server('stage_data:lava_quest_service_path', {
  getState: get('lava-quest/state', {}, Answer),
  joinChallenge: post('lava-quest/join', {}, Answer, { isRepeatable: true }),
  // Each pays a race once; the same one again has nothing left to pay.
  giveupChallenge: post('lava-quest/give-up', { raceId: must(text) }, Paid, { isRepeatable: true }),
  finishChallenge: post('lava-quest/finish', { raceId: must(text) }, Paid, { isRepeatable: true }),
});

/** Spins have brought the player further. */
export const LavaProgressed = message('lavaQuest.progress', State, 'UNHEARD');
