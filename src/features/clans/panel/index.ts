import { feature } from '../../../framework/feature.ts';
import { sidePanelTab } from '../../../machine/side-panel/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { Clans, ownClanOf, waitingMessages } from '../clans/api.ts';
import { ClanDash } from '../dash/api.ts';
import { clanTab } from './card.ts';
import { introduceClanTab } from './onboarding.ts';
import { clanWidget } from './widget.ts';

/** The clan dash begins and ends with the player's membership. */
const tellOfMembership = (host: Host) =>
  host.on(Clans.statusesChanged, ({ statuses, before }) => {
    const [isIn, wasIn] = [statuses, before].map((one) => ownClanOf(one).clanId !== '');
    if (isIn !== wasIn) host.publish(ClanDash.inClanChanged, isIn!);
  });

export default feature({
  always: [tellOfMembership, clanWidget],
  game: [sidePanelTab({ panel: 'clan', content: clanTab, dots: (host) => host.get(waitingMessages) }), introduceClanTab],
});
