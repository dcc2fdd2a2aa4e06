/** Whoever buys coins may get drinks with them: a bonus that the server holds, and that is played at a bar. */

import { feature } from '../../framework/feature.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { showErrorPopup } from '../../framework/toolkit/popups.ts';
import { fetchAssets } from '../../framework/views/view.ts';
import { clock } from '../../runtime/clock.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { rewardKind } from '../../store/rewards/api.ts';
import { getBonusInfo, type UserBonus, userBonuses } from '../../store/user-bonuses/api.ts';
import { CocktailBonusNewDesignPopup, CocktailBonusPopup } from './bar.ts';
import { DrinksOnUsBonusInfo } from './model.ts';
import { drinkBonuses, drinksOnUsSettings } from './settings.ts';

const log = logger('DrinksOnUs', Category.FEATURE | Category.API);

async function playDrinks(host: Host, bonus: UserBonus): Promise<void> {
  const { assetTag, newDesignEnabled } = drinksOnUsSettings(bonus.bonusType);
  if (!(await covered(host, (me) => fetchAssets(me, assetTag)))) return;
  const info = getBonusInfo(bonus, DrinksOnUsBonusInfo);
  if (!info || info.wonCocktails.length + info.lostCocktails.length === 0) {
    log.error('Wrong GetUserBonuses response');
    return showErrorPopup(host);
  }
  await host.show(newDesignEnabled ? CocktailBonusNewDesignPopup : CocktailBonusPopup, { bonus, info });
}

/** The server may need some seconds after a purchase. */
const [askEveryMs, waitAtMostMs] = [1000, 15_000];

/** Each bonus is offered once in a session. One that was left comes back at the next login. */
class Drinks {
  readonly #offered = new Set<string>();
  /** Purchases whose drinks are not here yet. */
  #expected = 0;

  constructor(private readonly session: Host) {}

  #next(): UserBonus | undefined {
    const held = this.session.get(userBonuses).getBonuses(...drinkBonuses);
    return held.find(({ bonusId }) => !this.#offered.has(bonusId));
  }
  async #waitForBonus(): Promise<UserBonus | undefined> {
    for (const end = clock.now() + waitAtMostMs; clock.now() < end;) {
      await this.session
        .get(userBonuses)
        .refresh()
        .catch((error: unknown) => this.session.report(error));
      const bonus = this.#next();
      if (bonus) return bonus;
      await this.session.delay(askEveryMs);
    }
    return undefined;
  }

  /** After a purchase, wherever the player is. */
  async regularFlow(): Promise<void> {
    log.info('Regular flow started');
    this.#expected++;
    const bonus = await this.#waitForBonus().finally(() => this.#expected--);
    if (bonus) await this.#offer(bonus, ['LOBBY', 'GAME']);
    else log.warn('The drinks of a purchase have not come');
    log.info('Regular flow completed');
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

  async #offer(bonus: UserBonus, places: readonly ('LOBBY' | 'GAME')[]): Promise<void> {
    this.#offered.add(bonus.bonusId);
    await interrupt(this.session, { rank: 'recovery', in: places }, (me) => playDrinks(me, bonus));
  }
}
const drinks = perSession((session) => new Drinks(session));

function restore(host: Host): Promise<void> {
  const bonuses = host.get(userBonuses);
  host.on(bonuses.changed, () => host.get(drinks).recoveryFlow());
  return bonuses.refresh();
}

export default feature({
  always: [
    rewardKind(SkuId.COCKTAIL_BONUS, {
      process: (session, skus) => skus.forEach(() => session.start((me) => me.get(drinks).regularFlow())),
    }),
    restore,
  ],
});
