import { feature } from '../../framework/feature.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { MachineRightSlot } from '../../machine/api.ts';
import { answer } from '../../runtime/bus.ts';
import { Cashback } from './api.ts';
import { cashbackInSlot } from './panel.ts';
import { cashbackStatusChanged, getCashbackStatus } from './service.ts';

export default feature({
  always: [
    answer(Cashback, {
      isAvailable: async (host, { gameId }) => ({ isAvailable: (await getCashbackStatus(host, gameId)).panelType !== 'UNKNOWN' }),
      byType: async (host, { type }) => (await getCashbackStatus(host, 0)).getByType(type),
    }),
    (host) => host.on(host.get(cashbackStatusChanged), (changed) => host.publish(Cashback.statusChanged, changed)),
  ],
  game: [fill(MachineRightSlot, cashbackInSlot, 3)],
});
