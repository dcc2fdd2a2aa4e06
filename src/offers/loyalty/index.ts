import { feature } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import { stateSwitch } from '../../runtime/observable.ts';
import { StoreBenefits } from '../../store/shop/api.ts';
import { Loyalty } from './api.ts';
import { loyaltyService } from './loyalty-service.ts';
import { followStatus, partnerProgramme, purchaseBenefit, refreshOldData } from './programme.ts';
import { pxsService } from './pxs-service.ts';

export default feature({
  always: [
    answer(Loyalty, { socialStatus: (host) => host.get(loyaltyService).socialStatus }),
    answer(StoreBenefits, { loyalty: purchaseBenefit }),
    (host) => host.get(loyaltyService).update(),
    followStatus,
    (host) => stateSwitch(host, host.get(pxsService).state, (me, isOn) => isOn && partnerProgramme(me)),
  ],
  lobby: [refreshOldData],
});
