import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { shared } from '../../../runtime/turns.ts';
import { GlimBucksV2 } from '../api.ts';
import { migrate } from './migration.ts';
import { timersWidget } from './timers.ts';

export default feature({
  always: [
    (host) => {
      const once = shared(host, migrate);
      answer(GlimBucksV2, { migrate: () => once(), timersWidget: (_, { node }) => timersWidget(host, node) })(host);
      return once();
    },
  ],
});
