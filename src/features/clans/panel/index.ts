import { feature } from '../../../framework/feature.ts';
import { sidePanelTab } from '../../../machine/side-panel/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { Clans, ownClanOf, waitingMessages } from '../clans/api.ts';
import { ClanDash } from '../dash/api.ts';
import { clanTab } from './card.ts';
import { introduceClanTab } from './onboarding.ts';
import { clanWidget } from './widget.ts';

/** The clan dash begins and ends with the player's membership, and each clan has its own. */
const tellOfMembership = (host: Host) =>
  host.on(Clans.statusesChanged, ({ statuses, before }) => {
    const { clanId } = ownClanOf(statuses);
    if (clanId !== ownClanOf(before).clanId) host.publish(ClanDash.inClanChanged, clanId !== '');
  });

export default feature({
  always: [tellOfMembership, clanWidget],
  game: [sidePanelTab({ panel: 'clan', content: clanTab, dots: (host) => host.get(waitingMessages) }), introduceClanTab],
});
