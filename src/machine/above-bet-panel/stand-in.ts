import { operators } from '../../stand-in/operators.ts';

operators({
  settings: {
    MACHINE_BOTTOM_BAR: {
      aboveBetPanel: {
        autoCloseTimeMs: 6000,
        onDemandAutoCloseTimeMs: 4000,
        onDemandAutoCloseByExpirationOnly: false,
        orderedFeatures: ['Quest', 'AnteBetPanel'],
      },
    },
  },
});
