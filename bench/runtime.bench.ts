import { Bus, event, IEventBusService, topic } from '../src/runtime/bus.ts';
import { Host } from '../src/runtime/host.ts';
import { type Class, one, provide, Scope, type } from '../src/runtime/inject.ts';
import { flag, int, list, must, oneOf, reader, text } from '../src/runtime/record.ts';
import { against } from './row.ts';

/** A thousand services, each on two others. */
const services: (new (...parts: object[]) => object)[] = [];
for (let i = 0; i < 1000; i++) {
  class Service {
    constructor(
      readonly first?: object,
      readonly second?: object,
    ) {}
  }
  type(Service as Class<object>, () => ({ needs: i ? [services[i >> 1]!, services[Math.floor(i / 3)]!] : [] }));
  services.push(Service as (typeof services)[number]);
}
const registrations = services.map((service) => one(service));

const Spins = topic('GB.Bench', { ended: event<{ win: number }>('SpinEnded') });
const session = new Host(new Scope('root').add(provide(IEventBusService, () => new Bus())));
const seen = { spins: 0, won: 0, best: 0, last: 0, lost: 0, big: 0 };
/** No two features do the same, or the engine would make one piece of code of them all. */
const kinds: ((spin: { win: number }) => void)[] = [
  () => void seen.spins++,
  ({ win }) => void (seen.won += win),
  ({ win }) => void (seen.best = Math.max(seen.best, win)),
  ({ win }) => void (seen.last = win),
  ({ win }) => void (seen.lost += win ? 0 : 1),
  ({ win }) => void (seen.big += win > 1000 ? 1 : 0),
];
const listeners = Array.from({ length: 100 }, (_, i) => kinds[i % kinds.length]!);
for (const listener of listeners) session.on(Spins.ended, listener);

const answer = JSON.stringify(
  Array.from({ length: 10_000 }, (_, i) => {
    const rarity = i % 2 ? 'GOLD' : 'PLAIN';
    return { id: `card${i}`, stars: i % 5, owned: i % 3 === 0, rarity, reward: { coins: i * 10 } };
  }),
);
const readCards = reader(list({ id: must(text), stars: int, owned: flag, rarity: oneOf('PLAIN', 'GOLD'), reward: { coins: int } }));

/** The same checks and defaults, written out for this one record. */
function readByHand(raw: unknown) {
  if (!Array.isArray(raw)) throw new Error('cards should be a list');
  return raw.map((card) => {
    if (typeof card !== 'object' || card === null) throw new Error('card should be a record');
    const { id, stars = 0, owned = false, rarity = 'PLAIN', reward = {} } = card as Record<string, unknown>;
    if (typeof id !== 'string') throw new Error('card.id should be a text');
    if (typeof stars !== 'number') throw new Error('card.stars should be a number');
    if (typeof owned !== 'boolean') throw new Error('card.owned should be true or false');
    if (rarity !== 'PLAIN' && rarity !== 'GOLD') throw new Error('card.rarity should be PLAIN or GOLD');
    if (typeof reward !== 'object' || reward === null) throw new Error('card.reward should be a record');
    const { coins = 0 } = reward as Record<string, unknown>;
    if (typeof coins !== 'number') throw new Error('card.reward.coins should be a number');
    return { id, stars: Math.trunc(stars), owned, rarity, reward: { coins: Math.trunc(coins) } };
  });
}

export default [
  against(
    'start 1,000 services',
    () => {
      const scope = new Scope('Authenticated').add(...registrations);
      for (const service of services) scope.get(service);
    },
    () => {
      const made: object[] = [];
      services.forEach((Service, i) => made.push(i ? new Service(made[i >> 1]!, made[Math.floor(i / 3)]!) : new Service()));
    },
  ),
  against(
    'tell 100 listeners of an event',
    () => session.publish(Spins.ended, { win: 5 }),
    () => {
      for (const listener of listeners) {
        try {
          listener({ win: 5 });
        } catch (error) {
          session.report(error);
        }
      }
    },
  ),
  against(
    "read 10,000 records from an answer's text",
    () => readCards(JSON.parse(answer)),
    () => readByHand(JSON.parse(answer)),
  ),
];
