import { feature, hasFlag } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { getPaymentPageByType } from '../../../store/pages/api.ts';
import { purchasePaymentPageOption } from '../../../store/selling/api.ts';
import { userBonuses } from '../../../store/user-bonuses/api.ts';
import { PowerUp, type PowerUpModel, powerUpModel, type PowerUpOptionSelection } from './api.ts';
import { AmountChanged, PowerUpServer, ProgressChanged } from './server.ts';

async function stateOf(host: Host): Promise<PowerUpModel> {
  const isInnerCircle = hasFlag(host, 'innerCircle');
  const [{ progress, bonusId }, page] = await Promise.all([
    host.ask(PowerUpServer.state),
    getPaymentPageByType(host, 'BEXWOLD_POWER_UP', false),
  ]);
  return powerUpModel({
    isInnerCircle,
    progressModel: progress,
    bonusPageModel: bonusId ? { bonusId } : undefined,
    paymentPageModel: page,
  });
}

const tellMachine = async (host: Host) => host.publish(PowerUp.changed, await stateOf(host));

/** Whatever comes of it, the machine hears how it stands: its button waits for that. */
async function buy(host: Host, wanted: PowerUpOptionSelection | string): Promise<void> {
  if (typeof wanted === 'string') await host.get(userBonuses).collect(wanted, 'POWER_UP');
  else await purchasePaymentPageOption(host, wanted.option, wanted.sourceType);
  await tellMachine(host);
}

export default feature({
  always: [
    answer(PowerUp, { state: stateOf }),
    (host) => {
      host.on(PowerUp.buy, (wanted) => buy(host, wanted));
      for (const change of [AmountChanged, ProgressChanged]) host.on(change, () => tellMachine(host));
    },
  ],
});
