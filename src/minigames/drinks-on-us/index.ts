/** Whoever buys coins may get drinks with them: a bonus that the server holds, and that is played at a bar. */

import { feature } from '../../framework/feature.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { showErrorPopup } from '../../framework/toolkit/popups.ts';
import { fetchAssets } from '../../framework/views/view.ts';
import { clock } from '../../runtime/clock.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { num, or } from '../../runtime/record.ts';
import { logEvent } from '../../runtime/server.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { config } from '../../runtime/settings.ts';
import { words } from '../../runtime/words.ts';
import { collectRewards, rewardKind } from '../../store/rewards/api.ts';
import { bonusDoor, getBonusInfo, type UserBonus, userBonuses } from '../../store/user-bonuses/api.ts';
import { CocktailBonusNewDesignPopup, CocktailBonusPopup } from './bar.ts';
import { payBonus } from './collect.ts';
import { DrinksOnUsBonusInfo } from './model.ts';
import { drinkBonuses, drinksOnUsSettings } from './settings.ts';

const log = logger('DrinksOnUs', Category.FEATURE | Category.API);

const hasDrinks = (info: DrinksOnUsBonusInfo | undefined): info is DrinksOnUsBonusInfo =>
  info !== undefined && info.wonCocktails.length + info.lostCocktails.length > 0;
const isServedAtBar = (bonus: UserBonus): boolean =>
  drinkBonuses.includes(bonus.bonusType) || hasDrinks(getBonusInfo(bonus, DrinksOnUsBonusInfo));

/** False when the drinks wait: the bar could not be opened, or the server has not paid. */
async function playDrinks(host: Host, bonus: UserBonus): Promise<boolean> {
  const { assetTag, newDesignEnabled } = drinksOnUsSettings(bonus.bonusType);
  const haveCome = await covered(host, (me) => fetchAssets(me, assetTag), { text: words(host, 'drinks_coming') });
  if (haveCome === false) await showErrorPopup(host);
  if (!haveCome) return false;
  const info = getBonusInfo(bonus, DrinksOnUsBonusInfo);
  if (hasDrinks(info)) {
    const isPaid = await host.show(newDesignEnabled ? CocktailBonusNewDesignPopup : CocktailBonusPopup, { bonus, info });
    return isPaid ?? false;
  }
  log.error('Wrong GetUserBonuses response');
  await showErrorPopup(host);
  // Nothing can be shown of it, but it belongs to the player all the same.
  await collectRewards(
    host,
    async () => {},
    () => payBonus(host, bonus),
  );
  return true;
}

/** The server may need some seconds after a purchase. */
const Patience = config({ DRINKS_ON_US_BONUS_TIMEOUT_SEC: or(num, 15) });
const askEveryMs = 1000;

/** Each bonus is offered once in a session. One that was left comes back at the next login. */
class Drinks {
  readonly #offered = new Set<string>();
  /** These could not be served, and are offered again when the player comes to the lobby. */
  readonly #postponed = new Set<string>();
  /** Those of an earlier visit, and of the purchases that the game has heard of. */
  readonly #accounted = new Set<string>();
  /** Purchases whose drinks are not here yet. */
  #expected = 0;

  constructor(private readonly session: Host) {}

  #next(): UserBonus | undefined {
    return this.session.get(userBonuses).held.find((bonus) => !this.#offered.has(bonus.bonusId) && isServedAtBar(bonus));
  }
  /** Nothing when they don't come. The server may also have told of them before the game had heard of the purchase: those are served already. */
  async #waitForBonus(): Promise<UserBonus | 'SERVED' | undefined> {
    const waitAtMostMs = 1000 * this.session.get(Patience).DRINKS_ON_US_BONUS_TIMEOUT_SEC;
    for (const end = clock.now() + waitAtMostMs; clock.now() < end;) {
      await this.session
        .get(userBonuses)
        .refresh()
        .catch((error: unknown) => this.session.report(error));
      const bonus = this.#next();
      const bonusId = bonus?.bonusId ?? [...this.#offered].find((one) => !this.#accounted.has(one));
      if (bonusId !== undefined) {
        this.#accounted.add(bonusId);
        return bonus ?? 'SERVED';
      }
      await this.session.delay(askEveryMs);
    }
    return undefined;
  }

  /** After a purchase, wherever the player is. */
  async regularFlow(): Promise<void> {
    log.info('Regular flow started');
    this.#expected++;
    const bonus = await this.#waitForBonus().finally(() => this.#expected--);
    if (bonus === 'SERVED') log.info('The drinks have been offered already');
    else if (bonus) await this.#offer(bonus, ['LOBBY', 'GAME']);
    else {
      log.warn('The drinks of a purchase have not come');
      logEvent(this.session, 'DRINKS_ON_US_BONUS_TIMEOUT', {});
    }
    log.info('Regular flow completed');
  }

  /** Whatever the player holds when they log in was bought before. */
  logIn(): void {
    for (const { bonusId } of this.session.get(userBonuses).held) this.#accounted.add(bonusId);
  }

  /** What an earlier visit has left. */
  async recoveryFlow(): Promise<void> {
    const bonus = this.#expected === 0 && this.#next();
    if (!bonus) return;
    log.info('Recovery flow started');
    await this.#offer(bonus, ['LOBBY']);
    log.info('Recovery flow completed');
    await this.recoveryFlow();
  }

  async enterLobby(): Promise<void> {
    for (const bonusId of this.#postponed) this.#offered.delete(bonusId);
    this.#postponed.clear();
    await this.recoveryFlow();
  }

  async #offer(bonus: UserBonus, places: readonly ('LOBBY' | 'GAME')[]): Promise<void> {
    this.#offered.add(bonus.bonusId);
    const isServed = await interrupt(this.session, { rank: 'recovery', in: places }, (me) => playDrinks(me, bonus));
    if (!isServed) this.#postponed.add(bonus.bonusId);
  }
}
const drinks = perSession((session) => new Drinks(session));

async function restore(host: Host): Promise<void> {
  const bonuses = host.get(userBonuses);
  host.on(bonuses.changed, () => host.get(drinks).recoveryFlow());
  await bonuses.refresh();
  host.get(drinks).logIn();
}

export default feature({
  always: [
    bonusDoor(...drinkBonuses),
    rewardKind(SkuId.COCKTAIL_BONUS, {
      process: (session, skus) => skus.forEach(() => session.start((me) => me.get(drinks).regularFlow())),
    }),
    restore,
  ],
  lobby: [(host) => host.get(drinks).enterLobby()],
});
