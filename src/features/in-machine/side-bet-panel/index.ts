/*
 * Answers the request to bind by adding the feature to the session's list, and fills the machine's
 * outlet with the view of that list.
 */
import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { SideBetOutlet } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { SideBetPanel } from './api.ts';
import { betIndicators, sideBets } from './panel.ts';

export default feature({
  always: [
    answer(SideBetPanel, {
      bind(host, { owner, ...feature }) {
        // A child of the owner, so the entry can be taken out by disposing without ending the
        // owner itself.
        const life = owner.child();
        host.get(sideBets).add(life, { ...feature, owner });
        return { dispose: () => life.end() };
      },
    }),
  ],
  game: [fill(SideBetOutlet, betIndicators)],
});
