import { feature, hasFlag } from '../../../framework/feature.ts';
import { orTellFailure } from '../../../framework/popups/busy.ts';
import { wholeScreen } from '../../../framework/screen/where.ts';
import { answer } from '../../../runtime/bus.ts';
import { over } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { orNothingOn, Refused, Unreachable } from '../../../runtime/server.ts';
import { deliveries } from '../../../store/api.ts';
import { getPaymentPageByType } from '../../../store/pages/api.ts';
import { purchasePaymentPageOption } from '../../../store/selling/api.ts';
import { userBonuses } from '../../../store/user-bonuses/api.ts';
import { PowerUp, type PowerUpModel, powerUpModel, type PowerUpOptionSelection } from './api.ts';
import { AmountChanged, PowerUpServer, ProgressChanged, progressIds } from './server.ts';

async function stateOf(host: Host): Promise<PowerUpModel> {
  if (!hasFlag(host, 'bexwoldPowerUp')) return powerUpModel({}, false);
  const isInnerCircle = hasFlag(host, 'innerCircle');
  const [state, page] = await Promise.all([
    orNothingOn(host.ask(PowerUpServer.state), Refused, Unreachable), // the page alone is enough to sell
    getPaymentPageByType(host, 'BEXWOLD_POWER_UP', false),
  ]);
  const { progress, bonusId } = state ?? {};
  return powerUpModel({
    isInnerCircle,
    progressModel: progress,
    bonusPageModel: bonusId ? { bonusId } : undefined,
    paymentPageModel: page,
  });
}
const powerUp = live({ ask: stateOf });

/** The machine hears of each change, also of one that was asked for again after an answer got lost. */
const tellMachine = (host: Host) => host.on(host.get(powerUp).changed, (model) => host.publish(PowerUp.changed, model));
const renew = (host: Host) => host.get(powerUp).refresh();

/** Whatever comes of it, the machine hears how it stands: its button waits for that. */
async function buy(host: Host, wanted: PowerUpOptionSelection | string): Promise<void> {
  if (typeof wanted === 'string') await orTellFailure(wholeScreen(host), host.get(userBonuses).collect(wanted, 'POWER_UP'));
  else await purchasePaymentPageOption(host, wanted.option, wanted.sourceType);
  host.publish(PowerUp.changed, await renew(host));
}

/** The message says all that has changed, so a spin costs no request. */
function followProgress(host: Host): void {
  const now = host.get(powerUp);
  host.on(ProgressChanged, ({ bexwoldMissionProgress: told }) => {
    if (!now.isKnown) return now.outdate();
    const { spinsLeft: leftBefore = 0, spins: spinsBefore = 0 } = now.value.progressModel ?? {};
    const amountOf = (id: string) => told.find((each) => each.id === id)?.amount;
    const [spinsLeft, spins] = [amountOf(progressIds.spinsLeft) ?? leftBefore, amountOf(progressIds.spins) ?? spinsBefore];
    now.set({ ...now.value, progressModel: spinsLeft > 0 ? { spinsLeft, spins } : undefined });
  });
}

/** With a sale or a coupon its price ends, too. */
function followPrice(host: Host): void {
  const priceEnd = mapped(host.get(powerUp), ({ paymentPageModel: page }) => page?.firstOption.saleEndsAt ?? Infinity);
  stateSwitch(host, priceEnd, async (me, end) => {
    await me.next(over(end));
    await renew(host);
  });
}

export default feature({
  always: [
    answer(PowerUp, { state: renew }),
    (host) => host.on(PowerUp.buy, (wanted) => buy(host, wanted)),
    (host) => host.on(AmountChanged, () => renew(host)),
    (host) => host.on(deliveries('BEXWOLD_POWER_UP'), () => renew(host)),
    tellMachine,
    followProgress,
    followPrice,
  ],
});
