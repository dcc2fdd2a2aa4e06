import { feature } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import { num } from '../../runtime/record.ts';
import { Chips, ChipsServer, newChips } from './api.ts';

export default feature({
  always: [
    (host) => void host.get(newChips), // listens from now on
    answer(Chips, {
      async getStateAmount(host, { machineId, stateKey }) {
        const raw = await host.ask(ChipsServer.getRawDataByNativeName, { names: [stateKey], machineId });
        return { amount: num(raw?.data?.[stateKey]) };
      },
    }),
  ],
});
