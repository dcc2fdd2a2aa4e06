import { feature } from '../../../framework/feature.ts';
import { aboveBetFeature } from '../../../machine/above-bet-panel/api.ts';
import { Machines } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { Antebets, logAntebetActivationEvent } from './api.ts';
import { anteBets } from './panel.ts';

export default feature({
  always: [
    aboveBetFeature({ featureName: 'AnteBetPanel', content: anteBets }),
    answer(Antebets, {
      async switch(host, { antebetId, enable, source }) {
        const isSwitched = await host.ask(Machines.setAntebet, { key: antebetId, isOn: enable });
        if (isSwitched) logAntebetActivationEvent(host, enable, antebetId, source);
        return isSwitched;
      },
    }),
  ],
});
