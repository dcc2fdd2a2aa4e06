import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { Clans } from '../clans/api.ts';
import { memberWith } from '../clans/story-clan.server.ts';

const open = (host: Host) => host.publish(Clans.openPage, { page: 'TOURNAMENTS', activationSource: 'story' });

export default stories({ isAlone: true, given: memberWith(500), opens: open, sees: 'ownPointsTxt' }, { arena: {} });
