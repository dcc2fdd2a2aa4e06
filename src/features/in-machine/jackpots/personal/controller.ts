import { answer } from '../../../../runtime/bus.ts';
import type { Host } from '../../../../runtime/host.ts';
import { Category, logger } from '../../../../runtime/log.ts';
import { type JackpotReward, type PersonalJackpot, PersonalJackpots } from './api.ts';
import { MultipliersChanged } from './server.ts';

const log = logger('PersonalJackpots', Category.MACHINE);

interface Model {
  readonly bet: number;
  readonly jackpots: readonly Omit<PersonalJackpot, 'amount'>[];
}
const jackpotsOf = ({ bet, jackpots }: Model): PersonalJackpot[] =>
  jackpots.map((jackpot) => ({ ...jackpot, amount: Math.floor(jackpot.multiplier * bet + jackpot.prizePool) }));

const isAmount = (value: number) => Number.isFinite(value) && value >= 0;

/** Keeps the jackpots of all who show some, and tells them what these are worth when bet or multipliers change. */
export function personalJackpots(host: Host): void {
  const models = new Map<string, Model>();
  const subscribers = new Map<string, Host>();

  const isKeyInvalid = (key: string, mustBeNew: boolean): boolean => {
    if (models.has(key) !== mustBeNew) return false;
    host.publish(PersonalJackpots.errorStatusCode, { key, statusCode: mustBeNew ? 'ERROR_KEY_EXIST' : 'ERROR_KEY_NOT_FOUND' });
    log.error(mustBeNew ? `Key '${key}' already existed!` : `Key '${key}' not found!`);
    return true;
  };
  const update = (key: string, change: Partial<Model>, told: 'updatedWithNewBet' | 'updatedWithPrizePool') => {
    if (isKeyInvalid(key, false)) return;
    const model = { ...models.get(key)!, ...change };
    models.set(key, model);
    host.publish(PersonalJackpots[told], { key, jackpotsData: jackpotsOf(model) });
  };

  answer(PersonalJackpots, {
    register(_, { key, updateGroups, bet, jackpots }) {
      if (isKeyInvalid(key, true)) return false;
      models.set(key, { bet, jackpots });
      const subscriber = host.child();
      subscribers.set(key, subscriber);
      subscriber.on(MultipliersChanged, ({ group, jackpots }) => {
        if (updateGroups.includes(group)) host.publish(PersonalJackpots.dynamicMultipliersChanged, { key, jackpots });
      });
      return true;
    },
  })(host);
  host.on(PersonalJackpots.betChanged, ({ key, bet }) => key && isAmount(bet) && update(key, { bet }, 'updatedWithNewBet'));
  host.on(PersonalJackpots.dynamicMultipliersChanged, ({ key, jackpots }) => {
    const isValid = key && jackpots.every(({ multiplier, prizePool }) => isAmount(multiplier) && isAmount(prizePool));
    if (isValid) update(key, { jackpots }, 'updatedWithPrizePool');
  });
  host.on(PersonalJackpots.removeKeys, ({ key }) => {
    if (!models.delete(key)) return;
    subscribers.get(key)?.end();
    subscribers.delete(key);
    log.trace(`Component with '${key}' removed`);
  });
  host.on(PersonalJackpots.rewarded, ({ key, rewards }) => tryRestoreBonusGame(host, rewards, key));
}

function tryRestoreBonusGame(host: Host, rewards: readonly JackpotReward[] | undefined, key: string): void {
  const restored = rewards?.find(({ type }) => type === 'BONUS_GAME_RESTORED');
  if (!restored) return;
  const guid = String(restored.value);
  host.publish(PersonalJackpots.additionalRewardsExist, { guid, skinId: 0, type: '', launchMode: 'SLOT_BONUS' });
  log.info(`Jackpot with '${key}' restored bonus game with id: '${guid}'`);
}
